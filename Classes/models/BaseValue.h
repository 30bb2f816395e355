// Constants of the game that several screens reckon with, from "baseValue.json".
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"

class BaseValue : public Model<BaseValue>, public Singleton<BaseValue> {
public:
    // The silver that the king competition brings, also on a new server.
    FIELD(int, king_win_reward, "king_win_reward");
    FIELD(int, king_lose_reward, "king_lose_reward");
    FIELD(int, newbie_king_win_reward, "newbie_king_win_reward");
    FIELD(int, newbie_king_lose_reward, "newbie_king_lose_reward");
    FIELD(int, farmlandOutputBase, "farmlandOutputBase"); // of the best grid in an hour
    FIELD(int, silverOutputBase, "silverOutputBase");
    FIELD(double, choose_country_param, "choose_country_param");
    FIELD(int, arena_reward_ww, "arena_reward_ww");

    void initInstance() override { initWithFile("baseValue.json"); }
};
