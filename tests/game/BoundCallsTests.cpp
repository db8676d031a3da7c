/*
 * Loads the templates and scenes of the game's data and checks that each method call written in
 * them can find its target. BoundCalls is a tape that objects describe their fields to: it
 * remembers the last reference and component name, and looks the method up when its name comes by.
 * Along the way it notes sounds that don't start by themselves and reports those that no call is
 * bound to. The test visits the objects of a file, then calls CountSilentSounds before they are
 * gone, and compares the collected texts at the end.
 */
#include "core/CoreScene.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Files.h"
#include "engine/object/FieldTape.h"

// Collects the bound calls from all fields that objects describe, and the sounds that only such a call can start.
class BoundCalls : public FieldTape
{
public:
    std::string faults, silentSounds;
    int count = 0;

    void Visit(const GameObject& object, const std::string& file)
    {
        for (const auto& component : object.Components())
        {
            _place = file + ", " + object.Name() + ": ";
            component->Describe(*this);
            Clear();
            // A sound with a clip that doesn't play when it is enabled needs a call from
            // somewhere, so it waits here until the whole file has been read.
            if (const auto* const sound = dynamic_cast<const AudioSource*>(component.get());
                sound && sound->settings.clip && !sound->settings.playOnEnable)
                _waiting[sound] = _place;
        }
        for (int i = 0; i < object.GetTransform().ChildCount(); ++i)
            Visit(object.GetTransform().Child(i)->GetGameObject(), file);
    }

    // Call it after the last object of a file, while the objects still exist.
    void CountSilentSounds()
    {
        // The exchange empties the list for the next file. Objects are known by their addresses,
        // which may be used again once these are gone, so nothing may be carried over.
        for (const auto& [sound, place] : std::exchange(_waiting, {}))
            if (!_called.contains(sound))
                silentSounds += place + sound->settings.clip->Name() + "\n";
        _called.clear();
    }

private:
    bool Reference(const char* name, Ref<Object>& object, TypeId type) override
    {
        // A call is described as its target, then the component's name, then the method. This and
        // the name below are kept until the method arrives, so the check depends on that order.
        _object = object;
        return FieldTape::Reference(name, object, type);
    }
    void Value(const char* name, std::string& value) override
    {
        FieldTape::Value(name, value);
        if (name && std::string_view(name) == "component")
            _component = value;
        // A null name is ruled out first, because a string_view can't be made from one.
        if (!name || std::string_view(name) != "method")
            return;
        ++count;
        if (!FindsMethod(value))
            faults += _place + _component + "." + value + "\n";
    }
    bool FindsMethod(std::string_view method)
    {
        Ref<Object> target = _object;
        // A call may name a game object together with one of its components. The method then
        // belongs to that component, unless the name is GameObject itself.
        if (const auto* const object = dynamic_cast<GameObject*>(target.Get()); object && !_component.empty())
        {
            const TypeInfo* const type = Types::Find(std::string_view(_component));
            if (!type)
                return false;
            if (_component != "GameObject")
                target = object->GetComponent(*type);
        }
        // Noted whatever the method is, so a sound counts as started as soon as any call is bound
        // to it.
        _called.insert(target.Get());
        // The second search covers methods that are registered with Component and not with the
        // target's own type.
        return target && (Types::Of(*target).methods.Find(method) ||
                          (dynamic_cast<Component*>(target.Get()) && Types::Of<Component>().methods.Find(method)));
    }

    Ref<Object> _object;
    std::string _component;
    std::string _place;
    std::map<const AudioSource*, std::string> _waiting; // with the places where they are written
    std::set<const Object*> _called;
};

// Collects the templates that this object and its children are made from. Components may name other templates.
static void FindBases(JsonValue object, std::set<std::string, std::less<>>& bases)
{
    bases.emplace(object["template"].Text());
    for (JsonValue child = object["children"].First(); child != JsonValue(); child = child.Next())
        FindBases(child, bases);
}

TEST_F(CoreScene, EveryCallThatDataBindsFindsItsMethodAndEverySoundBeginsSomehow)
{
    namespace fs = std::filesystem;
    const fs::path data = application.Settings().dataFolder;
    BoundCalls calls;
    // Templates that are the base of others may call objects that only those add.
    std::set<std::string, std::less<>> bases;
    for (const fs::path& file : fs::recursive_directory_iterator(data / "templates"))
        if (file.extension() == ".json")
            FindBases(JsonDocument(Files::Read(file)).Root(), bases);
    for (const fs::path& file : fs::recursive_directory_iterator(data / "templates"))
        if (file.extension() == ".json" && !bases.contains(file.stem().string()))
        {
            calls.Visit(*Assets::Current().FindTemplate(file.stem().string()), file.filename().string());
            // Counts after each template, since a sound and the call that starts it must be in the
            // same file.
            calls.CountSilentSounds();
        }
    SceneFiles scenes(data);
    for (const fs::path& file : fs::directory_iterator(data / "scenes"))
    {
        scenes.IsReady(file.stem().string());
        const auto objects = scenes.Make(file.stem().string());
        for (const auto& object : objects)
            calls.Visit(*object, file.filename().string());
        // The objects made for this scene are still held here; the sounds' names are read from
        // them.
        calls.CountSilentSounds();
    }
    EXPECT_EQ(calls.faults, "");
    EXPECT_EQ(calls.silentSounds, "");
    // Empty fault lists would also result if no call had been visited at all.
    EXPECT_GT(calls.count, 100);
}
