/*
 * Turns the host's reports into calls of one application, which the first surface creates, and
 * keeps in away whether it is in the background, so that repeated or early reports do nothing.
 */
#include "engine/application.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "engine/scene/editbox.h"
#include "engine/system/settings.h"

namespace engine {

namespace {

Application* application = nullptr; // lives as long as the process
bool away = false;

} // namespace

bool surfaceReady(int width, int height) {
    director().setFrameSize({float(width), float(height)});
    if (application) {
        director().contextBack();
        return true;
    }
    application = makeApplication().release();
    return application->launch();
}

void enterBackground() {
    if (!application || away) return;
    away = true;
    touches().cancelAll();
    EditBox::enter();
    application->enterBackground();
    // Comes last, so that what the application sets on its way out is included.
    settings().flush();
}

void enterForeground() {
    if (!application || !away) return;
    away = false;
    application->enterForeground();
}

} // namespace engine
