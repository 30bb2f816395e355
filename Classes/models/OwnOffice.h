// What the court owes the player by now: a higher office, or his salary of today.
#pragma once

#include "Classes/models/OfficialDataManager.h"

const ModelOfficialRaw* findPromotion(); // the office for which he has the prestige, or nothing
bool isSalaryDue();
int getSalary();     // all that he draws today
int countSalaries(); // how many times his office's that is: one of the realm's twelve officials has several
