/*
 * Joins names by commas and the last by "Names_And", telling it by address, so equal names don't
 * matter.
 */
#include "Classes/runtime/Names.h"

#include "Classes/runtime/LangBundleMgr.h"

std::string names::inALine(const std::vector<std::string>& names) {
    std::string all;
    for (const std::string& name : names)
        all = all.empty() ? name : &name == &names.back() ? text("Names_And", all, name) : all + ", " + name;
    return all;
}
