// A ware of the workshop: its picture, which is a button, how good it has become, how many are in stock and
// what they bring.
#pragma once

#include "Classes/models/ModelWorkShop.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/Layout.h"

// The wares are numbered from 0 to 3.
class WorkShopConstant : public Singleton<WorkShopConstant> {
public:
    static bool isWare(int id) { return id >= 0 && id < kWares; }
    static std::string getWaresNameByWaresId(int id);
    static std::string getResourceFileByWaresId(int id);

    int getWaresGoldByUseGoldNum(int paid); // of the next production, after so many that cost gold today
    int getExperience(int level);           // that takes a ware to the next level; 0 at the highest

    static constexpr int kWares = 4;

private:
    RawTable<int> gold_{"gold.json"}, experience_{"workshop_experience.json"};
};

class WareCell : public engine::Node {
public:
    static WareCell* getWareCell(const engine::Callback& clicked) { return engine::make<WareCell>(clicked); }
    bool init(const engine::Callback& clicked);

    void updateWareCell(const ModelWare& ware);
    int getWare() const { return ware_; } // its id
    int getSell() const { return sell_; }
    SFMenuItemImage* getButton() const { return image_.get(); }

    // What its stock brings at a price level, in silver.
    static int getPrice(const ModelWare& ware, double priceLevel);
    static int getPrice(const ModelWare& ware, int pieces, double priceLevel); // of so many of them

private:
    engine::Ref<SFMenuItemImage> image_;
    engine::Ref<engine::Label> level_, experience_, stock_, price_, each_;
    engine::Ref<engine::ProgressBar> bar_;
    int ware_ = 0, sell_ = 0;
};
