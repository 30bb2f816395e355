// What the player sees, as a picture that can stay for a while over what comes next.
#pragma once

#include "engine/scene/sprite.h"

engine::RenderTexture* takeScreenPicture(); // without the busy overlay
