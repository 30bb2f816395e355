// What the resource files configure: the edition of the game in "config.json", the developers' switches in
// "debugOption.json". Both are read on their first use after every start.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"

class DataConfig : public Row<DataConfig>, public Singleton<DataConfig> {
public:
    // The sales channel, whose two codes are decimal numbers.
    FIELD(std::string, QdKey, "QD_Key");
    FIELD(std::string, QdName, "QD_Name");
    FIELD(std::string, QdCode1, "QD_Code1");
    FIELD(std::string, QdCode2, "QD_Code2");
    FIELD(bool, Qd_use_Logo, "QD_Use_Logo");
    FIELD(bool, Qd_use_TarroLogo, "QD_Use_Tarro_Logo");

    FIELD(bool, IsDebug, "IS_DEBUG");
    FIELD(bool, IsLog, "IS_LOG");
    FIELD(std::string, PRO_Name, "PRO_Name"); // the edition's name
    FIELD(std::string, Version, "Version");   // as the first screen shows it
    FIELD(std::string, PartitionKey, "Partition_Key");

    FIELD(std::string, Login_Type, "Login_Type"); // a decimal number
    FIELD(std::string, Login_Domain, "Login_Domain");
    FIELD(std::string, Channel_Password, "Channel_Password"); // for channels that report accounts without one
    FIELD(std::string, Login_Setting_Url,
          "Login_Setting_Url"); // the settings document, and its second address
    FIELD(std::string, Backup_Login_Setting_Url, "Backup_Login_Setting_Url");
    FIELD(std::string, Log_Start_Url, "Log_Start_Url");

    FIELD(std::string, Voice_App_Key, "Voice_App_Key"); // of the voice chat's service

    // Pages that screens open.
    FIELD(std::string, Pravicy, "Pravicy");
    FIELD(std::string, More_game, "More_game");
    FIELD(std::string, Community, "Community");
    FIELD(std::string, RateItNow, "RateItNow");

    std::string getQd_code() const; // the channel as the servers know it: "0100120003" for the codes 12 and 3
    std::string getimeStr() const;  // the device's id

    void initInstance() override { initWithFile("config.json"); }
};

class DebugOption : public Row<DebugOption>, public Singleton<DebugOption> {
public:
    FIELD(bool, IsQuickFight, "isQuickFight");
    FIELD(bool, IsShowTestView, "isShowTestView");   // the castle offers the debug menu
    FIELD(bool, IsTestReconnect, "isTestReconnect"); // a broken connection restarts the game without asking

    void initInstance() override { initWithFile("debugOption.json"); }
};
