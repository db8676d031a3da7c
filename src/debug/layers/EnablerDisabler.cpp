/*
 * Turns groups of objects on or off by comparing a setting with its last known value in each
 * frame. Awake gathers the objects, OnEnable notes the current setting, and Update acts only when
 * the two values differ. The part of the world that a component stands for is fixed by its type,
 * through a template parameter, and each such type is registered under a name of its own.
 */
#include "core/EditorGameSettings.h"
#include "engine/scene/GameObject.h"

using Part = EditorGameSettings::Part;

// Switches a group of objects according to the settings for performance tests: its own object, or the children that it
// has at Awake. It acts whenever the setting changes.
class EnablerDisabler : public Component
{
public:
    explicit EnablerDisabler(Part part) : _part(part) {}
    bool EnableObjects() const { return EditorGameSettings::Instance()->IsEnabled(_part); }

    void Awake() override
    {
        if (_self)
            _objects.emplace_back(GetGameObject());
        // The loop is skipped when the object itself is the target. Only direct children are
        // gathered, and ones added later aren't affected.
        for (int i = 0; !_self && i < GetTransform().ChildCount(); ++i)
            if (const Ref<GameObject> child = GetTransform().Child(i)->GetGameObject();
                std::ranges::count(_objectsToExclude, child) == 0)
                _objects.push_back(child);
    }
    // Sets the value that Update compares with, so enabling the component doesn't switch anything
    // by itself.
    void OnEnable() override { _enableObjects = EnableObjects(); }
    void Update() override
    {
        const bool isEnabled = EnableObjects();
        // The new value is stored and the old one compared in one step. A change from true to
        // false passes once; in the next frame both are false and the method returns.
        if (std::exchange(_enableObjects, isEnabled) == isEnabled)
            return;
        // The list dates from Awake, so a reference may have become empty since then and is
        // skipped.
        for (const Ref<GameObject>& object : _objects)
            if (object)
                object->SetActive(isEnabled);
    }
    void Describe(Fields& fields) override
    {
        fields("_self", _self);
        fields("_objectsToExclude", _objectsToExclude);
    }

private:
    Part _part;
    bool _self = false;
    std::vector<Ref<GameObject>> _objectsToExclude;
    std::vector<Ref<GameObject>> _objects;
    bool _enableObjects = true;
};

template <Part P>
class PartEnablerDisabler : public EnablerDisabler
{
public:
    // Gives the type a constructor without arguments, with the part supplied by the template.
    PartEnablerDisabler() : EnablerDisabler(P) {}
};

// The names are written out because they don't follow from the parts: Part::Monsteras, for
// example, is registered as "MonsteraEnableDisabler".
REGISTER_TYPE_AS("TerrainEnablerDisabler", PartEnablerDisabler<Part::Terrain>)
REGISTER_TYPE_AS("TerrainEdgeEnablerDisabler", PartEnablerDisabler<Part::TerrainEdge>)
REGISTER_TYPE_AS("NatureEnablerDisabler", PartEnablerDisabler<Part::Nature>)
REGISTER_TYPE_AS("TreesEnablerDisabler", PartEnablerDisabler<Part::Trees>)
REGISTER_TYPE_AS("BushesEnableDisabler", PartEnablerDisabler<Part::Bushes>)
REGISTER_TYPE_AS("FlowersEnablerDisabler", PartEnablerDisabler<Part::Flowers>)
REGISTER_TYPE_AS("GrassEnablerDisabler", PartEnablerDisabler<Part::Grass>)
REGISTER_TYPE_AS("IvysEnablerDisabler", PartEnablerDisabler<Part::Ivys>)
REGISTER_TYPE_AS("MonsteraEnableDisabler", PartEnablerDisabler<Part::Monsteras>)
REGISTER_TYPE_AS("PropsEnablerDisabler", PartEnablerDisabler<Part::Props>)
REGISTER_TYPE_AS("ResourcesEnablerDisabler", PartEnablerDisabler<Part::Resources>)
REGISTER_TYPE_AS("SpawnersEnablerDisabler", PartEnablerDisabler<Part::Spawners>)
REGISTER_TYPE_AS("PlayerEnablerDisabler", PartEnablerDisabler<Part::Player>)
REGISTER_TYPE_AS("FPWeaponEnablerDisabler", PartEnablerDisabler<Part::FPWeapons>)
