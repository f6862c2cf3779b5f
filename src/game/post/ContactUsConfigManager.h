#pragma once
// The frequently asked questions of the support chat. The shipped table, configs/faq, is replaced by the server's copy
// when that arrives. Entry 0 greets the player and offers the first questions.
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Game {

struct ContactUsFaqConfig {
    Field<int> Id{"Id"};
    Field<std::vector<int>> AndroidQuestionList{"AndroidQuestionList"};  // the entries offered under the answer
    Field<std::string> Question{"Question"}, Answer{"Answer"};           // keys of text rows
    Field<int> Successor{"Successor"};  // the entry that follows once the server has acknowledged the question
    // The game does not use these.
    Field<std::vector<int>> IosQuestionList{"IosQuestionList"};
    Field<int> YN{"YN"}, SuccessorY{"SuccessorY"}, SuccessorN{"SuccessorN"};
};

struct ContactUsI18nConfig {
    Field<std::string> Key{"Key"};
    Field<std::string> Zh{"Zh"}, En{"En"}, De{"De"}, Fr{"Fr"}, Kr{"Kr"}, Jp{"Jp"}, Zht{"Zht"}, Pt{"Pt"}, Es{"Es"},
        Ru{"Ru"}, It{"It"}, Nl{"Nl"}, Tr{"Tr"}, Id{"Id"}, Th{"Th"}, Vi{"Vi"};

    const std::string& In(std::string_view locale) const;  // English where the row has no such text
};

class ContactUsConfigManager : public Singleton<ContactUsConfigManager> {
public:
    static constexpr const char *BuiltInPath = "Configs/Faq/faq", *ServerRoute = "config_faq";

    void InitConfigs();
    // Replaces the table. Returns false and changes nothing unless the document has both its lists.
    bool InitConfigForString(std::string_view jsStr);

    // The rows are valid until the table is replaced. Unknown ids give null, an empty text or an empty list.
    const ContactUsFaqConfig* GetEntry(int id) const { return faqs.Find(id); }
    std::string GetQuestion(int id) const;
    std::string GetAnswer(int id) const;
    std::vector<const ContactUsFaqConfig*> GetQuestions(int id) const;

private:
    void GetServerConfig();
    void LoadRemoteConfig(const std::string& json);
    std::string GetText(const std::string& key) const;

    OrderedMap<int, ContactUsFaqConfig> faqs;
    OrderedMap<std::string, ContactUsI18nConfig> textsByKey;
};

}
