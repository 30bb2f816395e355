/*
 * Turns the XML of a property list into a JSON value by walking the tree recursively, and picks
 * the numbers out of texts. An element of unknown kind is read as text.
 */
#include "engine/system/plist.h"

#include "engine/base/numbers.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

#include <pugixml.hpp>

namespace engine {

namespace {

Json::Value read(pugi::xml_node node) {
    const std::string_view kind = node.name();
    if (kind == "dict") {
        Json::Value dictionary(Json::objectValue);
        // The value is the element right after its key. A last key without one gets an empty text,
        // as the null node matches no kind below.
        for (pugi::xml_node key = node.child("key"); key; key = key.next_sibling("key")) {
            dictionary[key.text().get()] = read(key.next_sibling());
        }
        return dictionary;
    }
    if (kind == "array") {
        Json::Value array(Json::arrayValue);
        for (pugi::xml_node element : node.children()) array.append(read(element));
        return array;
    }
    if (kind == "true") return true;
    if (kind == "false") return false;
    if (kind == "integer") return node.text().as_int();
    if (kind == "real") return node.text().as_double();
    return node.text().get();
}

} // namespace

Json::Value loadPropertyList(std::string_view file) {
    const std::string text = files().read(file);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    const pugi::xml_node root = document.child("plist").first_child();
    // A failed parse can leave part of a tree behind, so a root alone is not enough.
    if (result && root) return read(root);
    log("%s: no property list", file);
    return {};
}

std::vector<float> numbersIn(std::string_view text) {
    std::vector<float> numbers;
    while (!text.empty()) {
        float number = 0;
        if (takeFraction(text, number))
            numbers.push_back(number);
        else
            text.remove_prefix(1);
    }
    return numbers;
}

} // namespace engine
