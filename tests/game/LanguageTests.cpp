/*
 * Switches the language while things are on the screen and checks that the shown texts follow. A
 * label is taken for German if its text is the German text of some key and not the English text of
 * another, so labels need no mark of their own. The first test goes through several views and
 * starts each round in German, the second holds on to a running tutorial task and compares its
 * message and its count.
 */
#include "control/ControlTest.h"
#include "control/WorldTest.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/Label.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/ViewsSystem.h"

#include <set>

using namespace Game::Models;
using enum LocalizationLanguageID;

namespace
{
// German texts that are on the screen although the game is in English.
std::set<std::string> GermanTexts()
{
    const LocalizationModel& texts = *Core::Model<LocalizationModel>();
    // A text that is German for one key and English for this or another key tells nothing about
    // the language. It lands in both german and shared, and the search below passes over it.
    std::set<std::string> german, shared, found;
    for (const auto& [number, name] : NamesOf(LocalizationKeyID()))
        if (const auto key = static_cast<LocalizationKeyID>(number);
            number != 0 && key != LocalizationKeyID::PauseMenu_Language_Current) // the same in all languages
        {
            german.insert(texts.GetString(German, key));
            shared.insert(texts.GetString(English, key));
        }
    for (const Ref<Label>& label : SceneManager::Current().FindObjectsOfType<Label>())
        if (const std::string& text = label->GetText(); german.contains(text) && !shared.contains(text))
            found.insert(text);
    return found;
}
} // namespace

TEST_F(ControlTest, AChangeOfLanguageReachesAllThatIsShown)
{
    const auto house =
        AddObjects(R"([{"template": "Tools", "HouseBuilding": {"data": {"_uuid": "house", "level": 1}}}])").front();
    // The factor (1, 0, 1) takes the height out of the way to the point in view, so the house
    // stays at the height of Place().
    house->GetTransform().SetPosition(Place() + (InView(3.7) - Place()) * Vector3(1, 0, 1));
    const auto views = Game::Views::ViewsSystem::Instance();
    for (const ViewConfigID id :
         {ViewConfigID::None, ViewConfigID::InventoryPlayer, ViewConfigID::Craft, ViewConfigID::Purchases,
          ViewConfigID::Settings})
    {
        Find<LocalizationModel>()->SetLanguage(German);
        // None opens no view: that round looks at what the scene itself shows, the house among it.
        const Ref<Game::Views::IView> view = id == ViewConfigID::None ? nullptr : views->Show(id);
        application.Run(0.5);
        const std::set<std::string> before = GermanTexts();
        // Without a German text to begin with, the check after the switch would pass for nothing.
        EXPECT_FALSE(before.empty()) << NameOf(id);
        Find<LocalizationModel>()->SetLanguage(English);
        // One frame must be enough, with the view still open. Labels that wait until they are
        // shown again would be found here.
        application.RunFrame();
        EXPECT_THAT(GermanTexts(), testing::IsEmpty()) << NameOf(id);
        views->Hide(view);
        application.Run(0.5);
    }
}

class LessonsLanguage : public WorldTest
{
protected:
    LessonsLanguage() : WorldTest(false) {}
};

TEST_F(LessonsLanguage, TheTaskGoesOnInTheNewOne)
{
    application.Run(1);
    Click(application.Scenes().FindByName("StartButton")->GetComponent<RectTransform>());
    application.Run(1);
    Find<TutorialModel>()->SetStep(2);
    application.Run(0.2);
    const auto task = Find<TaskViewModel>();
    // Taken once before the first switch. Both rounds compare with it, so a switch that began the
    // task anew or emptied its count would be noticed.
    const std::string count = task->Count();
    EXPECT_FALSE(count.empty());
    for (const LocalizationLanguageID language : {German, French})
    {
        Find<LocalizationModel>()->SetLanguage(language);
        // No frame runs after SetLanguage, so the message has to be the new one at once.
        EXPECT_EQ(task->Message(), Find<LocalizationModel>()->GetString(LocalizationKeyID::Task_Collect_Stone));
        EXPECT_EQ(task->Count(), count);
    }
}
