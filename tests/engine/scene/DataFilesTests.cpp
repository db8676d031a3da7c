/*
 * Writes JSON scenes, templates and config assets into a temporary folder, starts an application
 * on it and compares the objects, assets and log lines that result with the text. LampConfig and
 * Lamp exist to be filled from that text through Describe, and Lamp's listed methods are the
 * targets of bound calls. A test has to call Run before it looks anything up, and steps the
 * application after Load before it looks at the scene. The last test needs no folder and raises a
 * GameEvent set up in code.
 */
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/object/FieldTape.h"
#include "engine/object/Table.h"
#include "engine/scene/GameEvent.h"
#include "engine/scene/SceneFiles.h"

#include <gmock/gmock.h>
#include <random>

using testing::ElementsAre;

namespace
{
// Files may give a value by name or by number: "kind": "Beacon" gives Beacon and "kind": 1 gives
// Torch, so the order here matters to the tests.
NAMED_ENUM(LampID, None, Torch, Lantern, Beacon)

class LampConfig : public Asset
{
public:
    void Describe(Fields& fields) override
    {
        fields("watts", watts);
        fields("spare", spare);
        fields("icons", icons);
        fields("order", order);
        fields("shape", shape);
    }
    // Keeps the watts seen at this moment, so that 60 instead of the default 1 proves the fields
    // were filled before OnEnable ran.
    void OnEnable() override { wattsWhenEnabled = watts; }

    float watts = 1;
    float wattsWhenEnabled = 0;
    Ref<LampConfig> spare;
    Table<LampID, std::string> icons;
    Dictionary<int, std::string> order;
    Ref<GameObject> shape;
};
REGISTER_TYPE(LampConfig)

class Lamp : public Component
{
public:
    void Describe(Fields& fields) override
    {
        fields("config", config);
        fields("height", height);
        fields("next", next);
        fields("kind", kind);
        // Inside a component this key is a plain reference to a template; on an object it says
        // which template to copy.
        fields("template", shape);
        fields("onLit", onLit);
    }
    static void Methods(MethodList& list)
    {
        list("Light", &Lamp::Light);
        list("Note", &Lamp::Note);
    }
    void Note(std::string text) { notes.push_back(text); }
    void Light()
    {
        ++lit;
        onLit();
    }

    Ref<LampConfig> config;
    float height = 2;
    Ref<Lamp> next;
    LampID kind = LampID::None;
    Ref<GameObject> shape;
    SceneEvent onLit;
    int lit = 0;
    std::vector<std::string> notes;
};
REGISTER_TYPE(Lamp)

// A data folder that the test fills.
class DataFiles : public testing::Test
{
protected:
    DataFiles() : folder(std::filesystem::temp_directory_path() / ("data" + std::to_string(std::random_device()())))
    {
        for (const char* name : {"scenes", "templates", "config"})
            std::filesystem::create_directories(folder / name);
        // A scene's index is its place in this list, and the empty name counts too, so Load(2)
        // loads Harbour.
        Write("scenes.json", R"(["First", "", "Harbour"])");
    }
    ~DataFiles() override { std::filesystem::remove_all(folder); }

    void Write(const char* file, std::string_view text) { Files::Write(folder / file, text); }
    Application& Run()
    {
        application.emplace(ApplicationSettings{.dataFolder = folder, .isStepped = true});
        application->Scenes().SetSource(std::make_unique<SceneFiles>(folder));
        return *application;
    }
    // Gives an empty reference if no object is found. FindByName passes over inactive objects, so
    // those count as not found.
    Ref<Lamp> FindLamp(const char* name)
    {
        const Ref<GameObject> object = application->Scenes().FindByName(name);
        return object ? object->GetComponent<Lamp>() : Ref<Lamp>();
    }

    std::filesystem::path folder;
    std::optional<Application> application;
};

// Names other objects in three ways: by path (Tower/Top, which stands further down), by id
// (light2) and relative to the object itself (./Off). Post 1 copies a template and changes it: the
// "Lamp" key sets fields of the copied component, Glass is matched to the template's child by
// name, and Added is new.
constexpr const char* harbour = R"({"objects": [
    // the far one
    {"name": "Pier", "tag": "Wood", "layer": "Water", "position": [1, 2, 3], "rotation": [0, 90, 0],
     "components": [{"type": "Lamp", "next": "Tower/Top", "kind": "Beacon", "config": "Bright",
                     "onLit": [{"object": "light2", "component": "Lamp", "method": "Light"},
                               {"object": "./Off", "method": "SetActive", "value": true}]}],
     "children": [{"name": "Off", "active": false}]},
    {"name": "Tower", "children": [{"name": "Top", "id": "light2", "components": [{"type": "Lamp", "height": 9}]}]},
    {"template": "Post", "name": "Post 1", "position": {"x": 4},
     "Lamp": {"height": 5},
     "children": [{"name": "Glass", "tag": "Red"}, {"name": "Added"}]}
]})";
// The lamp may refer to its own template by name, whereas a template with itself as a child can't
// be read. In a copy, ./Glass has to lead to the copy's own child.
constexpr const char* post = R"({"tag": "Post", "scale": [2, 2, 2],
    "components": [{"type": "Lamp", "height": 3, "next": "./Glass", "kind": 1, "template": "Post"}],
    "children": [{"name": "Glass", "components": [{"type": "Lamp", "enabled": false}]}]})";
} // namespace

TEST_F(DataFiles, ASceneStandsAsItsFileDescribesIt)
{
    Write("scenes/Harbour.json", harbour);
    Write("templates/Post.json", post);
    Write("config/Bright.json", R"({"type": "LampConfig", "watts": 60})");
    LogCapture log;
    Run().Scenes().Load(2);
    application->Run(0.1);
    // The message is evaluated only when the check fails, so front() is never called on an empty
    // list.
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().text;

    const Ref<Lamp> pier = FindLamp("Pier");
    const GameObject& object = pier->GetGameObject();
    EXPECT_EQ(object.Tag(), "Wood");
    EXPECT_EQ(object.Layer(), 4);
    EXPECT_EQ(object.GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_NEAR(object.GetTransform().Forward().x, 1, 1e-5);
    EXPECT_EQ(pier->kind, LampID::Beacon);
    EXPECT_EQ(pier->config->wattsWhenEnabled, 60);
    EXPECT_EQ(pier->next->height, 9);
    // Off is inactive, so it isn't found until the second call bound to onLit activates it. The
    // first call lights light2, which is also pier->next.
    EXPECT_FALSE(application->Scenes().FindByName("Off"));
    pier->Light();
    EXPECT_EQ(pier->next->lit, 1);
    EXPECT_TRUE(application->Scenes().FindByName("Off"));

    const Ref<Lamp> copy = FindLamp("Post 1");
    const Transform& place = copy->GetTransform();
    EXPECT_EQ(copy->height, 5);
    EXPECT_EQ(copy->kind, LampID::Torch);
    EXPECT_EQ(place.Position(), Vector3(4, 0, 0));
    EXPECT_EQ(place.LocalScale(), Vector3(2, 2, 2));
    // The scene's Glass merges with the template's, which makes 2 children; adding it separately
    // would make 3. It gets the tag Red and keeps the template's disabled lamp.
    ASSERT_EQ(place.ChildCount(), 2);
    EXPECT_EQ(place.Child(0)->GetGameObject().Tag(), "Red");
    EXPECT_TRUE(copy->next == place.Child(0)->GetComponent<Lamp>());
    EXPECT_FALSE(copy->next->IsEnabled());
    const Ref<GameObject> source = Assets::Current().FindTemplate("Post");
    EXPECT_EQ(source->GetComponent<Lamp>()->height, 3);
    EXPECT_EQ(source->GetTransform().ChildCount(), 1);
}

// Both calls bound to onLit light the same lamp again, which would recurse without end if the
// event didn't stop and report the circle.
TEST_F(DataFiles, CallsBoundInACircleEnd)
{
    Write("scenes/Harbour.json", R"({"objects": [{"name": "A", "components": [{"type": "Lamp", "onLit": [
        {"object": "A", "component": "Lamp", "method": "Light"},
        {"object": "A", "component": "Lamp", "method": "Light"}]}]}]})");
    Run().Scenes().Load("Harbour");
    application->Run(0.1);
    LogCapture log;
    FindLamp("A")->Light();
    EXPECT_EQ(log.Lines().size(), 2u); // one for each of the two calls in the circle
    EXPECT_TRUE(log.Contains("Lamp.Light on \"A\" runs in a circle"));
}

// Single leads to Lamps/Small, that to Large, and that back to Single; Large also leads to the
// template Post, whose lamp uses Large. Assets that share a file use short names among themselves
// and the file's name as a prefix from elsewhere.
TEST_F(DataFiles, AssetsMayReferToEachOtherInCircles)
{
    Write("config/Lamps.json", R"({
        "Small": {"type": "LampConfig", "watts": 5, "spare": "Large"},
        "Large": {"type": "LampConfig", "watts": 50, "spare": "Single", "icons": {"Lantern": "b", "Torch": "a"},
                  "order": {"7": "x", "3": "y"}, "shape": "Post"}})");
    Write("config/Single.json", R"({"type": "LampConfig", "watts": 7, "spare": "Lamps/Small"})");
    Write("templates/Post.json", R"({"components": [{"type": "Lamp", "config": "Lamps/Large"}]})");
    LogCapture log;
    Run();
    const Ref<LampConfig> single = Assets::Current().Find<LampConfig>("Single");
    const LampConfig& large = *single->spare->spare;
    EXPECT_EQ(large.Name(), "Large");
    EXPECT_EQ(large.wattsWhenEnabled, 50);
    EXPECT_TRUE(large.spare == single);
    EXPECT_TRUE(large.shape->GetComponent<Lamp>()->config == Ref(&large));
    EXPECT_EQ(large.icons[LampID::Lantern], "b");
    // An entry that the file leaves out throws, as None does, instead of giving an empty string.
    EXPECT_THROW(large.icons[LampID::None], std::out_of_range);
    EXPECT_THROW(large.icons[LampID::Beacon], std::out_of_range);
    // Entries keep the order of the file: 7 comes before 3, where a sorted map would put 3 first.
    EXPECT_EQ(large.order.entries.front(), std::pair(7, std::string("x")));
    EXPECT_EQ(large.order[3], "y");
    LampConfig copy;
    CopySettings(large, copy);
    EXPECT_EQ(Json::Write(copy), Json::Write(large));
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().text;

    EXPECT_FALSE(Assets::Current().Find<LampConfig>("Lamps/Medium"));
    EXPECT_FALSE(Assets::Current().Find<GameEvent>("Single"));
    EXPECT_TRUE(log.Contains("There is no asset \"Lamps/Medium\""));
    EXPECT_TRUE(log.Contains("The asset \"Single\" isn't a GameEvent"));
}

TEST_F(DataFiles, BadDataIsReportedWithFileObjectAndField)
{
    Write("templates/Nest.json", R"({"children": [{"template": "Nest"}]})");
    Write("templates/Cut.json", R"({"name": )");
    Write("config/Cut.json", R"({"type": )");
    Write("config/Odd.json", R"({"type": "Lamp"})");
    struct Case
    {
        const char* objects;
        const char* error;
    };
    // Each list has an object A, which must survive the faulty part. Messages give the object's
    // path, then component and field, as in "A/B" position or Lamp.onLit[0].metod. The misspelt
    // keys are deliberate.
    const Case cases[] = {
        {R"([{"name": "A", "postion": [1, 2, 3]}])", "\"A\" postion: there is no such field"},
        {R"([{"name": "A", "children": [{"name": "B", "position": "up"}]}])", "\"A/B\" position: expected 3 numbers"},
        {R"([{"name": "A", "layer": "water"}])", "\"A\" layer: there is no such layer"},
        {R"([{"name": "A", "components": [{"type": "Lump"}]}])", "there is no component class \"Lump\""},
        {R"([{"name": "A", "components": [{"type": "Lamp", "heigt": 1}]}])",
         "\"A\" Lamp.heigt: there is no such field"},
        {R"([{"name": "A", "components": [{"type": "Lamp", "height": []}]}])", "\"A\" Lamp.height: expected a number"},
        {R"([{"name": "A", "components": [{"type": "Lamp", "next": "B"}]}])", "\"A\" Lamp.next: there is no \"B\""},
        {R"([{"name": "A", "components": [{"type": "Lamp", "next": "A/C"}]}])", "Lamp.next: there is no \"A/C\""},
        {R"([{"name": "A", "components": [{"type": "Lamp", "config": "Odd"}]}])", "no asset class \"Lamp\""},
        {R"([{"name": "A", "components": [{"type": "Lamp", "config": "Cut"}]}])", "Cut.json: "},
        {R"([{"name": "A", "components": [{"type": "Lamp", "onLit": [{"object": "A", "metod": ""}]}]}])",
         "\"A\" Lamp.onLit[0].metod: there is no such field"},
        {R"([{"name": "A", "template": "Nest"}])", "is needed to read itself"},
        {R"([{"name": "A", "template": "Cut"}])", "templates/Cut.json: "},
        {R"([{"name": "A", "template": "None"}])", "there is no template \"None\""},
        {R"([{"name": "A", "components": 3, "children": {}}])", "\"A\" components: expected a list"},
        {R"([{"name": "A"}, 7])", "expected an object"},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.objects);
        Write("scenes/Harbour.json", std::string("{\"objects\": ") + test.objects + "}");
        // Each case gets a new application, so that an A left from the case before can't satisfy
        // the check below.
        application.reset();
        Run();
        LogCapture log;
        application->Scenes().Load("Harbour");
        application->Run(0.1);
        EXPECT_TRUE(log.Contains(test.error)) << (log.Lines().empty() ? "nothing" : log.Lines().front().text);
        EXPECT_TRUE(application->Scenes().FindByName("A")); // the rest is there
    }
    // These texts are unusable as a whole, so one line is logged and the scene isn't replaced. The
    // application isn't restarted here: A is the one from the last case of the table.
    for (const char* text : {"", "{\"objects\": [{}", "[]", "{\"objects\": 3}"})
    {
        SCOPED_TRACE(text);
        Write("scenes/Harbour.json", text);
        LogCapture log;
        application->Scenes().Load("Harbour");
        application->Run(0.1);
        EXPECT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Contains("Harbour.json"));
        EXPECT_TRUE(application->Scenes().FindByName("A")); // the old scene stays
    }
}

TEST_F(DataFiles, NonsenseNeverCrashes)
{
    Write("templates/Post.json", post);
    Write("config/Bright.json", R"({"type": "LampConfig", "watts": 60})");
    Run();
    std::mt19937 chance(7);
    const std::string_view pieces = "{}[]\",:0-9e.ntx\\\xff";
    LogCapture log;
    for (int round = 0; round < 300; ++round)
    {
        std::string text = harbour;
        for (unsigned change = chance() % 4 + 1; change > 0; --change)
        {
            // The text can't become empty, which would mean a remainder by zero: at most 4 changes
            // remove at most 29 characters each, 116 in all, far fewer than harbour has.
            const std::size_t at = chance() % text.size(), length = chance() % 30;
            switch (chance() % 4)
            {
            case 0:
                text[at] = pieces[chance() % pieces.size()];
                break;
            case 1:
                text.erase(at, length);
                break;
            case 2:
                text.insert(at, text.substr(chance() % text.size(), length));
                break;
            default: // swaps two characters
                const std::size_t from = text.find('"', at), to = text.find('"', chance() % text.size());
                if (from != text.npos && to != text.npos)
                    std::swap(text[std::min(from + 1, text.size() - 1)], text[std::min(to + 1, text.size() - 1)]);
            }
        }
        Write("scenes/Harbour.json", text);
        application->Scenes().Load("Harbour");
        application->Run(0.05);
        if (const Ref<Lamp> lamp = FindLamp("Pier"))
            lamp->Light();
        log.Clear();
    }
}

// Each response first deactivates its own listener's object, then notes the name. The notes c, b,
// a show that the second call still runs and that no listener is skipped when another leaves; the
// second Raise adds nothing, as all three have left.
TEST(GameEvent, TheNewestListenerGoesFirstAndMayLeaveMeanwhile)
{
    Application application({.isStepped = true});
    GameEvent& event = Assets::Current().FindOrMake<GameEvent>("Detonation");
    GameObject& counter = GameObject::Make("Counter");
    std::vector<Ref<GameEventListener>> listeners;
    for (const char* name : {"a", "b", "c"})
    {
        GameObject& object = GameObject::Make(name);
        object.SetActive(false);
        GameEventListener& listener = object.AddComponent<GameEventListener>();
        listener.Event = event;
        listener.Response.calls = {{object, "", "SetActive", false}, {counter, "Lamp", "Note", std::string(name)}};
        object.SetActive(true);
        listeners.emplace_back(listener);
    }
    // Added after the calls were bound to it, which works because they name the component by text.
    Lamp& lamp = counter.AddComponent<Lamp>();
    event.Raise();
    EXPECT_THAT(lamp.notes, ElementsAre("c", "b", "a"));
    event.Raise();
    EXPECT_EQ(lamp.notes.size(), 3u);
}
