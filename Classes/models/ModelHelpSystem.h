// Documents that the screens fetch from the web services: help, notices, and the player's questions to the
// staff.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/runtime/Singleton.h"

class ModelHelp : public Row<ModelHelp> {
public:
    FIELD(Id, Help_id, "id");
    FIELD(std::string, Title, "theme");
    VALUES(std::string, ContextList, "context"); // a paragraph each
};

// The help book, fetched once a run.
class ModelHelpSystem : public Model<ModelHelpSystem>, public Singleton<ModelHelpSystem> {
public:
    FIELD(Id, System_id, "id");
    FIELD(std::string, System_Title, "systemname");
    FIELD(std::string, System_tip, "tip");
    LIST(ModelHelp, Topics, "helpDates");

    void load(const Json::Value& source) override {
        getTopics().clear();
        loadFields(source);
        setModifty();
    }
};

class ModelNotice : public Row<ModelNotice> {
public:
    FIELD(std::string, title, "title");
    VALUES(std::string, contextList, "context"); // a line each
};

class ModelNoticeRaw : public Row<ModelNoticeRaw> {
public:
    FIELD(std::string, MainTitle, "MainTitle");
    LIST(ModelNotice, Notices, "data");
    FIELD(std::string, Times, "times"); // below the notices
    FIELD(std::string, tips, "tips");   // and last
};

class ModelQuestionList : public Model<ModelQuestionList> {
public:
    FIELD(std::string, Question, "qc");
    FIELD(Id, QuestionState, "qs"); // 1 answered
    FIELD(std::string, QuestionTime, "qt");
    FIELD(std::string, Reply, "rc");
    FIELD(std::string, ReplyTime, "rt");
    FIELD(std::string, ReplyName, "rn");
    FIELD(Id, QuestionType, "qtp");
    FIELD(Count, TotalPage, "tp");
    FIELD(Count, PageNum, "pn"); // of the page that it is on
};

// A page of the player's questions.
class ModelQuestion : public ModelDataBase, public Singleton<ModelQuestion> {
public:
    void load(const Json::Value& page) override { questions_.loadRows(*this, page); }
    const ModelList<ModelQuestionList>& getmodelQuestionList() const { return questions_; }

private:
    ModelList<ModelQuestionList> questions_{"dr"};
};
