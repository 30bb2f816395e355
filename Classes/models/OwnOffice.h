// What the court owes the player by now: a higher office, or his salary of today.
#pragma once

#include "Classes/models/OfficialDataManager.h"

const ModelOfficialRaw* findPromotion(); // the office for which he has the prestige, or nothing
bool isSalaryDue();
int getSalary();     // of his office,
int countSalaries(); // and how often he draws it each day: one of the realm's twelve officials, several times
