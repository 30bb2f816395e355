// What a legion in which players have a part has learned, by its record: {"lv": [levels], "cv": [silver given
// toward the next ones]}, a place for each technology.
#pragma once

#include <json/value.h>

namespace practice {

class World;

int64_t priceOf(World&, const Json::Value& levels, Json::ArrayIndex technology); // of its next level

// Whatever the legion is old enough for begins at level 1: nobody could give to what isn't listed.
void discover(World&, Json::Value& levels);

void invest(World&, Json::Value& record, Json::ArrayIndex technology, int64_t silver);
void investWisely(World&, Json::Value& record, int64_t silver); // as lords do

} // namespace practice
