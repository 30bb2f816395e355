// Whoever is led somewhere sees it, whatever stands open over the screen.
//
//     scene->addChild(window, windows::getHeight(SceneOrder::Windows));
#pragma once

namespace windows {

int getHeight(int z); // of a window that would lie at z: not below one that is open
void closeAll();      // for who wants to see the screen itself

} // namespace windows
