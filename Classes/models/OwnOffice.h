// What the court owes the player by now: a higher office, or his salary of today.
#pragma once

#include "Classes/models/OfficialDataManager.h"

const ModelOfficialRaw* findNextOffice(); // nothing before the court knows him, and above the highest
const ModelOfficialRaw* findPromotion();  // the next office, if he has the prestige for it
bool isSalaryDue();
int getSalary();     // all that he draws today
int countSalaries(); // how many times his office's that is: one of the realm's twelve officials has several
