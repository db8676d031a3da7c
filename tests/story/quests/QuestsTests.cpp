/*
 * Checks the main quest, the side quests and the named events tied to their stages, and how
 * progress is read back from saves that are old, damaged or incomplete. A Diary subscribes to a
 * model's events and writes them down in order, so one string shows both which events came and in
 * what sequence. After a restart the models are new: they have to be found again, and the diary
 * has to subscribe again. Quests are numbered by index and their stages by numbers such as 10, 20
 * and 30, with gaps.
 */
#include "base/shelter/SheltersModel.h"
#include "core/CoreScene.h"
#include "engine/files/Files.h"
#include "persistence/StorageModel.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/localization/LocalizationModel.h"

using namespace Game;
using namespace Game::Models;
using Game::QuestSystem::Data::QuestData;

namespace
{
// Records the events of quests.
struct Diary : Object
{
    std::string text;
    // Empties the diary as well, so each check sees only what happened since the last one.
    std::string Take() { return std::exchange(text, ""); }
    void PreQuest() { text += "pre quest, "; }
    void PreStage() { text += "pre stage, "; }
    void Quest() { text += "quest, "; }
    void Stage() { text += "stage, "; }
    void Changed() { text += "changed, "; }
    void Count() { text += "count, "; }
    void Started(Ref<QuestData> quest) { text += "started " + quest->Name() + ", "; }
    void Done(Ref<QuestData> quest) { text += "done " + quest->Name() + ", "; }
    void Moved(Ref<QuestData> quest) { text += "moved " + quest->Name() + ", "; }
    void Happened(QuestsLifecycleModel::QuestEvent event) { text += std::string(NameOf(event)) + ", "; }
    void HappenedBeside(QuestsLifecycleModel::SideQuestEvent event) { text += std::string(NameOf(event)) + ", "; }
};

class Quests : public CoreScene
{
protected:
    Quests() { application.Run(0.1); }
    // Saves first, so that changes made straight in the save models are what the next start loads.
    void PlayAnew()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        application.Run(0.1);
    }
    static Ref<QuestData> Side(const std::string& name)
    {
        return Assets::Current().Find<QuestData>("SideQuests/" + name);
    }
};
} // namespace

TEST_F(Quests, TheMainQuestIsSavedAndTellsOfEachStep)
{
    const auto diary = Create<Diary>();
    const auto quests = Find<QuestsModel>();
    EXPECT_EQ(quests->GetActiveQuestIndex(), 0);
    EXPECT_EQ(quests->ActiveStage(), 10);
    EXPECT_TRUE(quests->UpgradeStage());
    EXPECT_FALSE(quests->IsLastStage());
    EXPECT_EQ(quests->StageDescription(), "Another wreck, by the jetty, could take you home. Find it");

    quests->OnPreChangeQuest.Add(diary.get(), &Diary::PreQuest);
    quests->OnPreActivateStage.Add(diary.get(), &Diary::PreStage);
    quests->OnActivateQuest.Add(diary.get(), &Diary::Quest);
    quests->OnActivateStage.Add(diary.get(), &Diary::Stage);
    quests->ActivateStage(25); // the quest has no stage of this number
    EXPECT_EQ(diary->Take(), "");
    EXPECT_EQ(quests->ActiveStage(), 10);
    // A stage may be skipped: 20 lies between. Only the events of the stage come, since the quest
    // stays the same.
    quests->ActivateStage(30);
    EXPECT_EQ(diary->Take(), "pre stage, stage, ");
    EXPECT_TRUE(quests->IsLastStage());

    Find<QuestsSaveModel>()->SetMainQuestStageIndex(25); // a stage that an earlier version had
    PlayAnew();
    EXPECT_EQ(Find<QuestsModel>()->ActiveStage(), 10) << "a stage that the quest lacks is its first";
    Find<QuestsModel>()->OnPreChangeQuest.Add(diary.get(), &Diary::PreQuest);
    Find<QuestsModel>()->OnActivateStage.Add(diary.get(), &Diary::Stage);
    Find<QuestsModel>()->ActiveQuest()->ActivateQuest();
    // Activating the quest that is already active announces it again and enters its current stage.
    // Only these two events have been subscribed to since the restart, so the string says nothing
    // of the others.
    EXPECT_EQ(diary->Take(), "pre quest, stage, ");
    EXPECT_EQ(Find<QuestsModel>()->ActiveStage(), 10);
}

TEST_F(Quests, ASaveOfAnotherStoryGoesOnAtTheNearestQuestBefore)
{
    // No quest has the index 3, so the one before it, 0, goes on; 9999 lies beyond the story and
    // ends at 110. The stage belonged to another quest and isn't kept: each starts at its first,
    // 10.
    const struct
    {
        int quest, stage, nearest;
    } saves[] = {{3, 20, 0}, {9999, 10, 110}};
    for (const auto& [quest, stage, nearest] : saves)
    {
        Find<QuestsSaveModel>()->SetMainQuestIndex(quest);
        Find<QuestsSaveModel>()->SetMainQuestStageIndex(stage);
        (*Find<ShelterModelsProvider>())[ShelterModelID::Ship]->SetLevel(nearest / 10);
        // The ship's level is set to a tenth of the expected quest, 11 for quest 110, because a
        // ship with a level of its own draws the story to the quest of that level, as the next
        // test shows.
        PlayAnew();
        EXPECT_EQ(Find<QuestsModel>()->GetActiveQuestIndex(), nearest);
        EXPECT_EQ(Find<QuestsModel>()->ActiveStage(), 10);
    }
    const auto& main = Find<QuestsModel>()->ActiveQuest(); // a main quest isn't saved as a side quest
    EXPECT_TRUE(Find<SideQuestsSaveModel>()->GetSaveFromProgress({{.questData = main}}).empty());
}

// As in a backup that was restored in part, or a damaged save.
TEST_F(Quests, OnlyAShipWithoutAPossibleLevelTakesItFromTheStory)
{
    struct State
    {
        int quest, stage, level;
        bool operator==(const State&) const = default;
    };
    // A quest's index is ten times the ship's level that goes with it. A possible level wins over
    // the story: a recorded ship of level 2 takes the story from quest 60 back to 20, at its first
    // stage. Where the level is impossible, as 12 or -1, or a bought ship has lost its record, the
    // story wins: quest 60 and its stage stay, and the ship gets level 6. A wreck at level 0 has a
    // possible level even without a record, so the story goes back to quest 0.
    const struct
    {
        const char* what;
        bool isBought, hasRecord;
        State saved, loaded;
    } saves[] = {
        {"a wreck", false, false, {60, 40, 0}, {0, 10, 0}},
        {"a wreck above the highest level", false, true, {60, 40, 12}, {60, 40, 6}},
        {"a ship with its record", true, true, {60, 40, 2}, {20, 10, 2}},
        {"a ship without", true, false, {60, 40, 6}, {60, 40, 6}},
        {"a ship below the lowest level", true, true, {60, 40, -1}, {60, 40, 6}},
        {"one in the last stage of a chapter", true, false, {60, 50, 6}, {60, 50, 6}},
    };
    for (const auto& [what, isBought, hasRecord, saved, loaded] : saves)
    {
        SCOPED_TRACE(what);
        // Looks the ship up at each call, because the restarts below replace the models.
        const auto ship = [] { return Find<SheltersModel>()->Find(ShelterModelID::Ship); };
        if (isBought)
            ship()->Buy(1);
        ship()->SetLevel(saved.level);
        Find<QuestsSaveModel>()->SetMainQuestIndex(saved.quest);
        Find<QuestsSaveModel>()->SetMainQuestStageIndex(saved.stage);
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Close();
        // Removed only once the game is closed, or closing could write the file again.
        if (!hasRecord)
            std::filesystem::remove(saveFolder / "3f8a5c0b92d74e16a7b1e4d0c96f2853");
        // The second start loads what the first one made of the save, so it shows that the repair
        // is stable.
        for (int start = 0; start < 2; ++start)
        {
            Restart();
            application.Run(0.1);
            const auto quests = Find<QuestsModel>();
            EXPECT_EQ(State(quests->GetActiveQuestIndex(), quests->ActiveStage(), ship()->Level()), loaded);
        }
    }
}

TEST_F(Quests, SideQuestsRunBesideEachOtherAndAreSaved)
{
    const auto diary = Create<Diary>();
    const auto quests = Find<SideQuestsModel>();
    quests->OnDataChanged.Add(diary.get(), &Diary::Changed);
    quests->OnActivitiesCountChanged.Add(diary.get(), &Diary::Count);
    quests->OnActivate.Add(diary.get(), &Diary::Started);
    quests->OnCompleate.Add(diary.get(), &Diary::Done);
    quests->OnStageChanged.Add(diary.get(), &Diary::Moved);
    EXPECT_TRUE(quests->IsQuestStateNotActive(Side("Fish")));

    quests->ActivateQuest(Side("Fish"));
    // Beginning a quest changes the number of activities and also enters its first stage, so all
    // four events come.
    EXPECT_EQ(diary->Take(), "count, changed, started Fish, moved Fish, ");
    quests->ActivateQuest(Side("RealFish"));
    diary->Take();
    quests->ActivateStage(Side("RealFish"), 20);
    // A new stage of a running quest leaves the number of activities as it was, so there is no
    // "count".
    EXPECT_EQ(diary->Take(), "changed, moved RealFish, ");
    const auto log = quests->GetActivitiesEnterences();
    ASSERT_EQ(log.size(), 2u);
    EXPECT_EQ(log[1].Message(), "To catch fish, craft a fishing rod");
    quests->ActivateStage(Side("RealFish"), 30);
    // The entry was taken before the stage changed and tells the new text, so it reads the quest's
    // state at each call instead of keeping a copy.
    EXPECT_EQ(log[1].Message(), "Catch a fish in the bay");
    diary->Take();
    quests->CompleateQuest(Side("Fish"));
    EXPECT_EQ(diary->Take(), "count, changed, done Fish, ");

    // A main quest isn't among the side quests, and activating it here throws instead of adding
    // it; asking about no quest at all just returns false.
    EXPECT_THROW(quests->ActivateQuest(Find<QuestsModel>()->ActiveQuest()), std::out_of_range);
    EXPECT_FALSE(quests->IsQuestCompleated(nullptr));

    PlayAnew();
    EXPECT_TRUE(Find<SideQuestsModel>()->IsQuestCompleated(Side("Fish")));
    EXPECT_EQ(Find<SideQuestsModel>()->GetQuestStage(Side("RealFish")), 30);
}

TEST_F(Quests, ASideQuestThatTheSaveLacksCanStillBegin)
{
    // The file's name is read before the first Close, while the model is still at hand.
    const std::string file = Find<SideQuestsSaveModel>()->GetData()->UUID();
    // An empty list, a list with a null entry, and one in which a null comes before a quest in
    // progress. The number is how many quests are active after loading: null entries are passed
    // over, and the valid one behind them still counts.
    const std::pair<const char*, std::size_t> saves[] = {
        {"", 0}, {"null", 0}, {R"(null,{"index":1,"state":1,"stage":40})", 1}};
    for (const auto& [saved, active] : saves)
    {
        SCOPED_TRACE(saved);
        Close();
        Files::Write(saveFolder / file, std::string(R"({"_save":[)") + saved + "]}");
        Restart();
        application.Run(0.1);
        const auto quests = Find<SideQuestsModel>();
        EXPECT_EQ(quests->GetActiveQuests().size(), active);
        for (const char* const name : {"Waterfall", "PirateOnTree", "RealFish", "Rescue"})
        {
            // None of these four is in any of the saves, so each has to count as not begun and
            // start at its first stage, 10.
            EXPECT_TRUE(quests->IsQuestStateNotActive(Side(name))) << name;
            quests->ActivateQuest(Side(name));
            EXPECT_EQ(quests->GetQuestStage(Side(name)), 10) << name;
        }
    }
}

TEST_F(Quests, NamedEventsHappenWhenTheirStageIsEntered)
{
    using enum QuestsLifecycleModel::QuestEvent;
    const auto diary = Create<Diary>();
    const auto events = Find<QuestsLifecycleModel>();
    events->OnQuestEvent.Add(diary.get(), &Diary::Happened);
    events->OnSideQuestEvent.Add(diary.get(), &Diary::HappenedBeside);
    EXPECT_TRUE(events->EventOccured(WaterfallAvaliable)); // it occurs with stage 10 of quest 0
    EXPECT_FALSE(events->EventOccured(NoUpgradesLeft));
    // Events that occurred before the diary subscribed aren't repeated for it; EventOccured is the
    // way to ask about them.
    EXPECT_EQ(diary->Take(), "");

    Find<QuestsModel>()->ActivateStage(20);
    EXPECT_EQ(diary->Take(), "");
    // An event stays occurred when the quest moves on past its stage.
    EXPECT_TRUE(events->EventOccured(WaterfallAvaliable));
    // Going back enters the stage once more, and the event is announced again.
    Find<QuestsModel>()->ActivateStage(10);
    EXPECT_EQ(diary->Take(), "WaterfallAvaliable, ");
    Find<SideQuestsModel>()->ActivateStage(Side("Waterfall"), 60);
    EXPECT_EQ(diary->Take(), "AfterWaterfallBomb, ");
}
