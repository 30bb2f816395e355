// What messages are called in rules/Messages.h, for whatever a test prints or reads in one text.
#pragma once

#include "rules/Messages.h"

#include <iosfwd>
#include <string>

std::string nameOf(RequestId request); // its number when it has no name
std::string nameOf(ReplyId reply);

std::ostream& operator<<(std::ostream& out, RequestId request);
std::ostream& operator<<(std::ostream& out, ReplyId reply);
