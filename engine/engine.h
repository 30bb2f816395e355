// What most files of the game need of the engine. Whoever plays sounds, reads settings or the like includes
// that.
#pragma once

#include "engine/actions/action.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/menu.h"
#include "engine/scene/scheduler.h"
#include "engine/scene/sprite.h"
#include "engine/system/log.h"
