/*
 * Turns JSON into detached objects in two passes. Build goes down the tree, makes or finds each
 * object and component, and notes each with its node in _parts; ReadFields then fills them in that
 * order. By then all objects exist, so a reference may point to one that comes later in the file.
 * FieldReader resolves references through the ids and root names gathered by Build. Their keys are
 * views of text held elsewhere, which has to stay unchanged while the reader looks things up.
 */
#include "engine/scene/ObjectReader.h"

#include "engine/log/Log.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Asset.h"

namespace
{
std::string PathOf(const GameObject& object)
{
    // Builds the path from the root down: a Hand under Arm under Hero gives "Hero/Arm/Hand".
    const Ref<Transform> parent = object.GetTransform().Parent();
    return parent ? PathOf(parent->GetGameObject()) + "/" + object.Name() : object.Name();
}

// The class of a component: its "type" if it is in a list, or its name if it is a member of its object.
std::string_view ClassOf(JsonValue component)
{
    const std::string_view type = component["type"].Text();
    return type.empty() ? component.Key() : type;
}
} // namespace

// Finds the target of a reference: an object of the same file, a template or an asset.
class ObjectReader::FieldReader : public JsonReader
{
public:
    FieldReader(const ObjectReader& objects, const Part& part)
        : JsonReader(part.node, Unknown::Report),
          _objects(objects),
          _part(part)
    {
    }

private:
    void Report(const std::string& field, const std::string& what) override
    {
        // Puts the class before the field for components, as in "Label.text: …"; an object's own
        // fields have no prefix.
        const std::string type = _part.component ? std::string(ClassOf(_part.node)) + "." : "";
        _objects.Report(*_part.object, type + field + ": " + what);
    }

    Ref<Object> Find(JsonValue reference, TypeId type) override
    {
        // A reference is either plain text or an object with "asset", "template" or "object". The
        // first two are settled at once. Plain text is tried as an object of this file first and
        // as an asset second, so an object hides an asset of the same name. The "object" form has
        // no such second try and throws, which ReadFields logs.
        std::string_view path = reference.Text();
        std::string_view component;
        if (reference.IsObject())
        {
            component = reference["component"].Text();
            path = reference["object"].Text();
            if (const JsonValue asset = reference["asset"])
                return Assets::Current().Resolve(asset.Text(), type);
            if (const JsonValue made = reference["template"])
                return Assets::PartOf(Assets::Current().FindTemplate(made.Text()), component, type);
        }
        if (GameObject* const object = _objects.Find(path, *_part.object))
            if (const Ref<Object> found = Assets::PartOf(object, component, type))
                return found;
        if (!reference.IsObject())
            return Assets::Current().Resolve(path, type);
        throw JsonError("there is no object \"" + std::string(path) + "\" with the requested component");
    }

    const ObjectReader& _objects;
    const Part& _part;
};

std::vector<std::unique_ptr<GameObject>> ObjectReader::Read(JsonValue objects)
{
    std::vector<std::unique_ptr<GameObject>> roots;
    for (JsonValue node = objects.First(); node != JsonValue(); node = node.Next())
    {
        roots.push_back(GameObject::MakeDetached());
        Build(node, *roots.back());
        // The key is a view of the object's own name, so it is added only after Build has settled
        // that name. If two roots share a name, the first keeps the entry.
        _roots.emplace(roots.back()->Name(), roots.back().get());
    }
    // Must come after the loop: a field of the first root may refer to the last one.
    ReadFields();
    return roots;
}

void ObjectReader::Read(JsonValue node, GameObject& object)
{
    Build(node, object);
    _roots.emplace(object.Name(), &object);
    ReadFields();
}

void ObjectReader::Build(JsonValue node, GameObject& object)
{
    if (!node.IsObject())
        return Report(object, "expected an object");
    // Keeps what follows the last slash: "Arm/Hand" gives "Hand". Without a slash, rfind returns
    // npos, and npos + 1 wraps to 0, so the whole name is kept.
    if (const JsonValue name = node["name"]; name.IsText())
        object.SetName(name.Text().substr(name.Text().rfind('/') + 1));
    if (const JsonValue source = node["template"])
    {
        // The copy may replace the name, so one set before is put back afterwards. If the template
        // fails, that is logged and the object is built from the rest of its node.
        const std::string name = object.Name();
        try
        {
            Assets::Current().FindTemplate(source.Text())->CopyTo(object);
        }
        catch (const std::exception& error)
        {
            Report(object, "template \"" + std::string(source.Text()) + "\": " + error.what());
        }
        if (!name.empty())
            object.SetName(name);
    }
    // emplace leaves an existing entry alone, so the first object with an id keeps it and the
    // later one is only reported.
    if (const JsonValue id = node["id"]; id && !_ids.emplace(id.Text(), &object).second)
        Report(object, "id: \"" + std::string(id.Text()) + "\" is taken");
    // The object's part goes in before those of its components and children, so its tag, layer and
    // activity are set before any of these is read.
    _parts.push_back({node, &object, nullptr});

    // These came with a template. BuildComponent takes each out once it is matched, so two nodes
    // of one class change the first and the second such component, not the same one twice.
    std::vector<Component*> known;
    for (const auto& component : object.Components())
        known.push_back(component.get());
    const JsonValue components = node["components"];
    if (components && !components.IsList())
        Report(object, "components: expected a list");
    else
        for (JsonValue component = components.First(); component != JsonValue(); component = component.Next())
            BuildComponent(component, object, known);

    // In ASCII, "[" follows "Z", so "Label" lies in the range while "label" and "children" do not.
    for (JsonValue member = node.First(); member != JsonValue(); member = member.Next())
        if (member.Key() >= "A" && member.Key() < "[") // a name with a capital is a class
        {
            member.MarkRead();
            BuildComponent(member, object, known);
        }

    // Taken before any child is added, so only children from a template can be matched by name.
    // Two new children with the same name therefore become two objects.
    std::vector<GameObject*> knownChildren;
    for (int i = 0; i < object.GetTransform().ChildCount(); ++i)
        knownChildren.push_back(&object.GetTransform().Child(i)->GetGameObject());
    const JsonValue children = node["children"];
    if (children && !children.IsList())
        return Report(object, "children: expected a list");
    for (JsonValue child = children.First(); child != JsonValue(); child = child.Next())
    {
        const std::string_view name = child["name"].Text();
        if (name.find('/') != name.npos) // a path to a child further down, which came with a template
        {
            if (const Ref<Transform> found = object.GetTransform().Find(name))
                Build(child, found->GetGameObject());
            else
                Report(object, "children: there is no \"" + std::string(name) + "\"");
            continue;
        }
        const auto same = std::find_if(
            knownChildren.begin(), knownChildren.end(), [&](const GameObject* other) { return other->Name() == name; });
        if (same != knownChildren.end())
        {
            // The pointer is read out first, because erasing makes the iterator invalid. Once
            // erased, this child can't be matched by name a second time.
            GameObject& changed = **same;
            knownChildren.erase(same);
            Build(child, changed);
            continue;
        }
        std::unique_ptr<GameObject> made = GameObject::MakeDetached();
        GameObject& added = *made;
        // The child joins its parent before it is built, so that mistakes inside it are logged
        // with the full path.
        object.AddChild(std::move(made));
        Build(child, added);
    }
}

void ObjectReader::BuildComponent(JsonValue node, GameObject& object, std::vector<Component*>& known)
{
    const std::string_view name = ClassOf(node);
    const TypeInfo* const type = Types::Find(name);
    // Each object already has its transform, whose fields ReadObject reads from the object's own
    // node.
    if (!type || !type->isComponent || !type->make || type->key == &TypeKey<Transform>)
        return Report(object, "components: there is no component class \"" + std::string(name) + "\"");
    // Compares the exact class: a component of a derived class does not count as the same.
    const auto same = std::find_if(
        known.begin(), known.end(), [&](const Component* component) { return &Types::Of(*component) == type; });
    Component* component = nullptr;
    if (same != known.end())
    {
        component = *same;
        known.erase(same);
    }
    else
        component = &object.AddComponent(*type);
    _parts.push_back({node, &object, component});
}

void ObjectReader::ReadFields()
{
    // The try stands inside the loop, so a part that throws loses only the rest of its own fields
    // and the next part is still read.
    for (const Part& part : _parts)
        try
        {
            if (!part.component)
            {
                ReadObject(part);
                continue;
            }
            FieldReader fields(*this, part);
            // Starts from the current value, which may have come with a template.
            bool isEnabled = part.component->IsEnabled();
            fields("enabled", isEnabled);
            part.component->SetEnabled(isEnabled);
            part.component->Describe(fields);
            fields.Finish();
        }
        catch (const std::exception& error)
        {
            Report(*part.object, std::string(ClassOf(part.node)) + ": " + error.what());
        }
}

void ObjectReader::ReadObject(const Part& part)
{
    GameObject& object = *part.object;
    FieldReader fields(*this, part);
    // The name goes into a local and no further: Build has set it already, and _roots may hold a
    // view of it.
    std::string name = object.Name(), tag = object.Tag();
    fields("name", name);
    fields("tag", tag);
    object.SetTag(tag);
    if (const JsonValue layer = part.node["layer"])
    {
        // A layer is given by name or by number, and the range check below covers both.
        const std::int64_t number = layer.IsText() ? Layers::NameToLayer(layer.Text()) : layer.Whole();
        if (number < 0 || number > 31)
            Report(object, "layer: there is no such layer");
        else
            object.SetLayer(static_cast<int>(number));
    }
    bool isActive = object.IsActiveSelf();
    fields("active", isActive);
    // The object belongs to no loaded scene yet, so this sets its own flag without running
    // callbacks.
    object.SetActive(isActive);
    object.GetTransform().Describe(fields);
    fields.Finish();
}

void ObjectReader::Report(const GameObject& object, const std::string& what) const
{
    Log::Error(_file + ": \"" + PathOf(object) + "\" " + what);
}

// Finds by id, by a path from a root, or by one from the object, "./Arm/Hand", or from its topmost parent, "/Arm/Hand".
GameObject* ObjectReader::Find(std::string_view path, GameObject& from) const
{
    if (path.starts_with("/"))
    {
        GameObject& top = from.GetTransform().Root()->GetGameObject();
        const Ref<Transform> found = path == "/" ? top.GetTransform() : top.GetTransform().Find(path.substr(1));
        return found ? &found->GetGameObject() : nullptr;
    }
    if (path == ".")
        return &from;
    if (path.starts_with("./"))
    {
        const Ref<Transform> found = from.GetTransform().Find(path.substr(2));
        return found ? &found->GetGameObject() : nullptr;
    }
    // Ids come before root names, so an id hides a root called the same.
    if (const auto known = _ids.find(path); known != _ids.end())
        return known->second;
    // "Hero/Arm/Hand" splits at 4 into the root "Hero" and the path "Arm/Hand" below it. Without a
    // slash, substr takes the whole text and the root itself is the answer.
    const auto slash = path.find('/');
    const auto root = _roots.find(path.substr(0, slash));
    if (root == _roots.end() || slash == path.npos)
        return root == _roots.end() ? nullptr : root->second;
    const Ref<Transform> found = root->second->GetTransform().Find(path.substr(slash + 1));
    return found ? &found->GetGameObject() : nullptr;
}
