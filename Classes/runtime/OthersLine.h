// Lines of others come in the chat as the same message as the answer to the player's own words.
#pragma once

class SFActionEvent;

bool isOthersLine(const SFActionEvent* event); // nobody waits for it
