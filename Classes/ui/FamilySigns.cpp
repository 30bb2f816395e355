/*
 * Finds the Chinese sign for a captain's flag from his romanised name. The whole name is looked up
 * first, because some captains are spelled like a family whose sign is another one. Then the first
 * word of the name, without a leading "Lady ", is looked up among the families. A name that stands
 * in neither table is left to TarroShare.
 */
#include "Classes/ui/FamilySigns.h"

#include "Classes/runtime/TarroShare.h"

#include <algorithm>
#include <iterator>

namespace {

struct Sign {
    std::string_view name, sign;
};

// Whoever isn't of the family that his name sounds like.
constexpr Sign kPeople[] = {
    {"Cheng Lian", "成"}, {"Guan Hai", "管"},       {"Ji Ping", "吉"},  {"Lu Su", "鲁"},
    {"Lu Xun", "陆"},     {"Western Riders", "马"}, {"Wu Anguo", "武"}, {"Xiao Qiao", "乔"},
    {"Xu Chu", "许"},     {"Xu You", "许"},         {"Yan Pu", "阎"},   {"Yu She", "俞"},
};

// One row for each spelling: find() stops at the first match, so a second "Lu" would not be
// reached. "Lu" gives 吕 here; Lu Xun and Lu Su need their rows in kPeople to get 陆 and 鲁.
constexpr Sign kFamilies[] = {
    {"Bo", "波"},      {"Cai", "蔡"},    {"Cang", "仓"},    {"Cao", "曹"},   {"Chen", "陈"},
    {"Cheng", "程"},   {"Chunyu", "淳"}, {"Deng", "邓"},    {"Dian", "典"},  {"Diaochan", "貂"},
    {"Dong", "董"},    {"Dongtu", "董"}, {"Du", "杜"},      {"Duosi", "朵"}, {"Fa", "法"},
    {"Fan", "樊"},     {"Feng", "逢"},   {"Gan", "甘"},     {"Gao", "高"},   {"Ge", "葛"},
    {"Gongsun", "公"}, {"Guan", "关"},   {"Guo", "郭"},     {"Han", "韩"},   {"Hao", "郝"},
    {"Hou", "侯"},     {"Hu", "胡"},     {"Hua", "华"},     {"Huan", "桓"},  {"Huang", "黄"},
    {"Ji", "纪"},      {"Jia", "贾"},    {"Jiao", "焦"},    {"Jin", "金"},   {"Jinhuan", "金"},
    {"Ju", "沮"},      {"Lei", "雷"},    {"Li", "李"},      {"Liang", "梁"}, {"Liao", "廖"},
    {"Ling", "凌"},    {"Liu", "刘"},    {"Lou", "楼"},     {"Lu", "吕"},    {"Ma", "马"},
    {"Meng", "孟"},    {"Mi", "糜"},     {"Mulu", "木"},    {"Niu", "牛"},   {"Pan", "潘"},
    {"Pang", "庞"},    {"Pei", "裴"},    {"Qiao", "桥"},    {"Shen", "审"},  {"Sima", "司"},
    {"Song", "宋"},    {"Su", "苏"},     {"Sui", "眭"},     {"Sun", "孙"},   {"Ta", "蹋"},
    {"Taishi", "太"},  {"Tang", "唐"},   {"Tian", "田"},    {"Wei", "魏"},   {"Wen", "文"},
    {"Wu", "吴"},      {"Wutugu", "兀"}, {"Xiahou", "夏"},  {"Xin", "辛"},   {"Xing", "邢"},
    {"Xu", "徐"},      {"Xun", "荀"},    {"Yan", "颜"},     {"Yang", "杨"},  {"Yu", "于"},
    {"Yuan", "袁"},    {"Yue", "乐"},    {"Yun", "云"},     {"Zhang", "张"}, {"Zhao", "赵"},
    {"Zhou", "周"},    {"Zhuge", "诸"},  {"Zhurong", "祝"}, {"Zou", "邹"},   {"Zuo", "左"},
};

// Exact match, case included; null if there is none. The array comes by reference so that its size
// is known.
template <size_t size>
const Sign* find(const Sign (&signs)[size], std::string_view name) {
    const Sign* found = std::ranges::find(signs, name, &Sign::name);
    return found == std::end(signs) ? nullptr : found;
}

} // namespace

std::string familySign(std::string_view name) {
    if (const Sign* own = find(kPeople, name)) return std::string(own->sign);
    constexpr std::string_view kLady = "Lady ";
    const std::string_view called = name.starts_with(kLady) ? name.substr(kLady.size()) : name;
    // "Lady Zhurong" becomes "Zhurong". Without a space find() gives npos, and substr() takes the
    // whole word.
    const Sign* family = find(kFamilies, called.substr(0, called.find(' ')));
    return family ? std::string(family->sign) : TarroShare::getChineseFirstName(name);
}
