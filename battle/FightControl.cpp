#include "battle/FightControl.h"
