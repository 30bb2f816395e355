// The names of an older family of layers, and who does their work today.
#pragma once

#include "Classes/runtime/SFSceneMgr.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/TipLayer.h" // with ScollDisplay

using SFLayerBase = engine::ColourLayer;
using SceneLayerBase = SFLayerBase;
using UILayerBase = SFLayerBase;
using DialogLayerBase = SFLayerBase;
using GameSceneBase = SFGameScene;

using SFLayerColor = SFSwallowsTouchesLayer;
using SwallowTouchesLayer = SFSwallowsTouchesLayer;
using SwallowForm = SFForm;
using GameTabForm = SFTableView;
