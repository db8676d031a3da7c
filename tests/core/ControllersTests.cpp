#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"

#include "core/controllers/ControllersModel.h"
#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"
#include "core/injection/InjectionSystem.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"

using namespace Core;
using namespace Core::Controllers;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
std::vector<std::string> said;

// Stands in for any controller of the game; the test gives it an id.
template <class Base>
class Talking : public Base
{
public:
    void Enable() override
    {
        // Noted before the throw, so that a failed call appears in the list too.
        said.push_back("enable");
        if (failsToEnable)
            throw std::runtime_error("boom");
    }
    void Disable() override
    {
        said.push_back("disable");
        // The flag is cleared before the state is applied. The nested call to Disable then finds
        // it false, which ends the recursion after one extra round.
        if (std::exchange(stopsAll, false))
            model->ApplyState(ControllersStateID::None);
    }
    void Destroy() override
    {
        said.push_back("destroy");
        // Throws each time, so a test that destroys two controllers sees both entries only if the
        // first error is caught in between.
        throw std::runtime_error("boom");
    }

    // Static members of a template exist once for each base class. Setting a flag through
    // TalkingController therefore leaves TalkingComponent unaffected.
    inline static bool failsToEnable = false;
    inline static bool failsToStart = false;
    inline static bool stopsAll = false; // disables all controllers in Start, and again in Disable
    Injected<ControllersModel> model;

protected:
    // Shared because the two base classes name their start method differently.
    void SayStart()
    {
        said.push_back("start");
        if (failsToStart)
            throw std::runtime_error("boom");
        if (stopsAll)
            model->ApplyState(ControllersStateID::None);
    }
};
class TalkingController : public Talking<Controller>
{
public:
    void Start() override { SayStart(); }
};
class TalkingComponent : public Talking<ComponentController>
{
public:
    void StartController() override { SayStart(); }
};
REGISTER_TYPE(TalkingController)
REGISTER_TYPE(TalkingComponent)

constexpr ControllerID Plain = ControllerID::PlaceItemController;
// Played by the component class, whereas the id above gets the plain one.
constexpr ControllerID OnScene = ControllerID::TutorialController;

class ControllersTest : public CoreScene
{
protected:
    // The base class has loaded the scene by now, so the system exists and can be given other
    // classes for the two ids. The flags are static and would otherwise carry over from an earlier
    // test.
    ControllersTest()
    {
        said.clear();
        TalkingController::failsToEnable = TalkingController::failsToStart = TalkingController::stopsAll = false;
        system->SetClass(Plain, "TalkingController");
        system->SetClass(OnScene, "TalkingComponent");
    }
    void Process(ControllerProcessingID mode, ControllerList ids) { system->ProcessModificator(mode, ids); }
    template <class T>
    Ref<T> MakeModificator(ProcessingType processing, ControllerID id)
    {
        // The counter keeps asset names apart when a test makes several modificators: "ids1" and
        // "ids1modificator", then "ids2" and so on. The collection has to be added first, since
        // the modificator refers to it by name.
        const std::string ids = Text::Format("ids{0}", ++made);
        Make<ControllerIDsCollectionNew>(ids, Text::Format(R"({{"controllerIDs": [{0}]}})", id));
        return Make<T>(
            ids + "modificator",
            Text::Format(R"({{"modificators": [{{"collection": "{0}", "processing": {1}}}]}})", ids, processing));
    }
    template <class T>
    Ref<T> Make(const std::string& name, const std::string& data)
    {
        auto asset = Create<T>();
        std::string error;
        EXPECT_TRUE(Json::Read(data, *asset, error)) << error;
        // Checked apart from the result, so a message left behind by a successful read fails the
        // test as well.
        EXPECT_EQ(error, "");
        return static_cast<T&>(Assets::Current().Add(name, std::move(asset)));
    }

    int made = 0;
    // Looked up once, after the base class has loaded the scene. A test that loads the scene again
    // must look up its models anew.
    const Ref<ControllersSystem> system = Find<ControllersSystem>();
    const Ref<ControllersModel> model = Find<ControllersModel>();
};
} // namespace

TEST_F(ControllersTest, AFailedEnableIsLoggedAndTheControllerLivesOn)
{
    TalkingController::failsToEnable = true;
    Process(ControllerProcessingID::AddThese, {Plain});
    EXPECT_TRUE(log.Contains("Exception on Enable controller PlaceItemController: [boom]"));
    EXPECT_TRUE(model->StartedControllersIDs.Contains(Plain));
    Process(ControllerProcessingID::RemoveThese, {Plain});
    // Start still ran after the failed Enable, and the removal called Disable as for a healthy
    // controller.
    EXPECT_THAT(said, ElementsAre("enable", "start", "disable"));
    EXPECT_FALSE(model->ActiveControllerIDs.Contains(Plain));
}

TEST_F(ControllersTest, AFailedStartIsTriedAgainNextTime)
{
    TalkingController::failsToStart = true;
    Process(ControllerProcessingID::AddThese, {Plain});
    EXPECT_TRUE(log.Contains("Exception on Start controller PlaceItemController: [boom]"));
    TalkingController::failsToStart = false;
    Process(ControllerProcessingID::AddThese, {Plain});
    Process(ControllerProcessingID::AddThese, {Plain});
    EXPECT_TRUE(log.Contains("Blocked PlaceItemController. Startup in already started controller"));
    // The first request enables and fails to start, the second repeats only the start, and the
    // third is blocked because the controller now counts as started.
    EXPECT_THAT(said, ElementsAre("enable", "start", "start"));
}

TEST_F(ControllersTest, PlainControllersAreReusedAndComponentsMadeAnew)
{
    Process(ControllerProcessingID::AddThese, {Plain, OnScene});
    const Ref<IController> plain = system->Find(Plain);
    const Ref<IController> component = system->Find(OnScene);
    EXPECT_EQ(dynamic_cast<TalkingController&>(*plain).model, model);
    EXPECT_EQ(dynamic_cast<TalkingComponent&>(*component).model, model);
    application.RunFrame();
    // Both are enabled before either is started. The frame that just ran must not add a fifth
    // entry.
    EXPECT_THAT(said, ElementsAre("enable", "enable", "start", "start"))
        << "the engine starts the component, not its logic";

    Process(ControllerProcessingID::RemoveThese, {Plain, OnScene});
    Process(ControllerProcessingID::AddThese, {Plain, OnScene});
    EXPECT_EQ(system->Find(Plain), plain);
    application.RunFrame();
    // The removed component is gone after a frame, so the reference to it is empty, while the id
    // already has a new one. The plain controller is still the same object.
    EXPECT_FALSE(component);
    EXPECT_TRUE(system->Find(OnScene));
}

TEST_F(ControllersTest, AControllerThatEndsItselfStartsAgainNextTime)
{
    TalkingController::stopsAll = true;
    Process(ControllerProcessingID::AddThese, {Plain});
    // Start applies the state None, which calls Disable; that applies None once more and causes
    // the second "disable". The flag is false from then on, so the next request starts the
    // controller normally.
    EXPECT_THAT(said, ElementsAre("enable", "start", "disable", "disable"));
    EXPECT_THAT(model->ActiveControllerIDs.Ids(), IsEmpty());
    Process(ControllerProcessingID::AddThese, {Plain});
    EXPECT_EQ(said.back(), "start");
    EXPECT_TRUE(model->StartedControllersIDs.Contains(Plain));
}

TEST_F(ControllersTest, AControllerWithoutAClassIsReportedOnce)
{
    system->SetClass(Plain, "Nobody");
    // Drops what was logged during loading, so the count below covers only the two requests.
    log.Clear();
    for (int i = 0; i < 2; ++i)
        Process(ControllerProcessingID::AddThese, {Plain, OnScene});
    ASSERT_EQ(log.Count(LogLevel::Warning), 1);
    EXPECT_TRUE(log.Contains("PlaceItemController never runs: there is no class Nobody"));
    EXPECT_TRUE(model->ActiveControllerIDs.Contains(OnScene));
}

TEST_F(ControllersTest, TheStateNoneStopsAllControllersAndQuittingDestroysThem)
{
    Process(ControllerProcessingID::AddThese, {Plain});
    model->ApplyState(ControllersStateID::None);
    EXPECT_THAT(model->ActiveControllerIDs.Ids(), IsEmpty());
    Process(ControllerProcessingID::AddThese, {Plain, OnScene});
    // From here the list holds only what the shutdown calls: Destroy for each controller, with no
    // Disable before it.
    said.clear();
    application.Shutdown();
    EXPECT_THAT(said, ElementsAre("destroy", "destroy")) << "the first one's error is its own";
}

TEST_F(ControllersTest, AModificatorIsUndoneWhenItLeavesAndTheTutorialHasTheLastWord)
{
    Process(ControllerProcessingID::AddThese, {Plain});
    said.clear();
    const auto against = MakeModificator<LocationModificator>(ProcessingType::Deactivate, Plain);
    model->ApplyModificator(against);
    // Applying the same modificator again must change nothing, hence a single "disable" below.
    model->ApplyModificator(against);
    EXPECT_THAT(said, ElementsAre("disable"));
    const auto locations = Find<InjectionSystem>()->GetLink<LocationModificatorsProvider>();
    // The null value takes the place of the location's modificator, which undoes its effect. A
    // real null pointer isn't accepted for this, as the last line of the test shows.
    model->ApplyModificator(locations->GetNullValue());
    EXPECT_THAT(said, ElementsAre("disable", "enable")) << "enabled again, not started";

    model->ApplyModificator(MakeModificator<TutorialModificator>(ProcessingType::Deactivate, Plain));
    said.clear();
    // The tutorial's modificator is still in force, so the location's request to activate the same
    // id is refused and no call reaches the controller.
    model->ApplyModificator(MakeModificator<LocationModificator>(ProcessingType::Activate, Plain));
    EXPECT_THAT(said, IsEmpty());
    EXPECT_TRUE(log.Contains("<color=red>Tutorial modificator blocked PlaceItemController activation </color>"));
    EXPECT_THROW(model->ApplyModificator(nullptr), std::invalid_argument);
}

namespace
{
// Records the lists that states ask for.
struct StateWatch : Object
{
    explicit StateWatch(const char* state) : name(state)
    {
        Assets::Current()
            .Find<ControllersState>("ControllersStates/" + name)
            ->OnProcessState.Add(this, &StateWatch::Note);
    }
    void Note(ControllerProcessingID, const ControllerList& ids)
    {
        // Events with an empty list are skipped, so a state appears once for each list that really
        // names controllers.
        if (!ids.empty())
            said.push_back(name);
    }
    std::string name;
};
} // namespace

TEST_F(ControllersTest, TheGameComesFromPreInitOverStartUpIntoDefault)
{
    // Lets the scene loaded by the fixture finish its own way through the states, so that it adds
    // nothing to the list afterwards.
    application.RunFrame();
    said.clear();
    const StateWatch preInit("PreInit"), startUp("StartUp"), play("Default");
    LoadCoreScene();
    // The scene has been loaded again, so the fixture's reference can't stand for the new model.
    const Ref<ControllersModel> loaded = Find<ControllersModel>();
    EXPECT_THAT(said, ElementsAre("PreInit"));
    EXPECT_EQ(loaded->ControllersStateID(), ControllersStateID::PreInit);
    application.RunFrame();
    // A single frame carries the game through both remaining states.
    EXPECT_THAT(said, ElementsAre("PreInit", "StartUp", "Default"));
    EXPECT_EQ(loaded->ControllersStateID(), ControllersStateID::Default);
    EXPECT_TRUE(loaded->StartedControllersIDs.Contains(ControllerID::SceneControllerActivationController));
    application.Run(0.1);
    // Further frames must not process any of the three states again.
    EXPECT_EQ(said.size(), 3u);
}

TEST_F(ControllersTest, EveryControllerIsListedAfterThoseItReliesOn)
{
    const auto debug = Assets::Current().Find<ControllerIDCollectionBase>("ControllerLists/DebugControllers");
    EXPECT_THAT(debug->ControllerIDs(), IsEmpty());
    EditorGameSettings::Instance()->debugControllersSettings = true;
    EXPECT_THAT(debug->ControllerIDs(), IsEmpty()) << "in a player's build";
    // The setting alone had no effect above. Both conditions hold before the lists are joined, so
    // the debug controllers are part of the order too.
    Device::Current().isDevelopmentBuild = true;
    ControllerList order;
    const JsonDocument lists(Files::Read(PROJECT_FOLDER "/data/config/controllers/ControllerLists.json"));
    // Joins the lists in the order in which the file names them; each key is also the name of the
    // asset that holds the ids.
    for (JsonValue list = lists.Root().First(); list; list = list.Next())
    {
        const ControllerList& ids = Assets::Current()
                                        .Find<ControllerIDCollectionBase>("ControllerLists/" + std::string(list.Key()))
                                        ->ControllerIDs();
        order.insert(order.end(), ids.begin(), ids.end());
    }
    // Each id with a number other than 0 must be in some list, and the id 0 must be in none.
    for (const auto& [number, name] : NamesOf(ControllerID()))
        EXPECT_EQ(std::ranges::count(order, static_cast<ControllerID>(number)) > 0, number != 0) << name;

    // Gives the index of an id's first appearance in the joined order; a smaller index means that
    // it is listed earlier.
    const auto place = [&](ControllerID id) { return std::ranges::find(order, id) - order.begin(); };
    EXPECT_EQ(place(ControllerID::WipeSaveController), 0);
    EXPECT_LT(
        place(ControllerID::QuestsSaveController), place(ControllerID::FixMainQuestDoNotMatchShipLevelController));
    EXPECT_LT(place(ControllerID::FixMovePlayerFromDungeonController), place(ControllerID::PlayerScenesController));
}
