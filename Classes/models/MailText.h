// What a player reads in a mail: his own words when a player has written it, ours for what the server
// reports.
#pragma once

#include "Classes/models/ModelMailData.h"

struct MailText {
    explicit MailText(const ModelMail& mail); // as the server sends it

    int type; // as MailStore::Type
    std::string sender, content, report;
};
