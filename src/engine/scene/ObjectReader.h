#pragma once

#include "engine/files/Json.h"
#include "engine/scene/GameObject.h"

// Makes the objects that a scene or template file describes. docs/scenes.md shows the form.
// Components may be in a list, {"components": [{"type": "Label", …}]}, or under their class: {"Label": {…}}.
// Mistakes are logged with the file, the object and the field, and skipped.
class ObjectReader
{
public:
    explicit ObjectReader(std::string file) : _file(std::move(file)) {}

    // Reads a list of objects, which may refer to each other.
    std::vector<std::unique_ptr<GameObject>> Read(JsonValue objects);
    // Reads into an empty object.
    void Read(JsonValue node, GameObject& object);

private:
    class FieldReader;
    struct Part // a component or object whose fields are read once all objects exist
    {
        JsonValue node;
        GameObject* object;
        Component* component; // none for the object's own fields
    };

    // Changes children and components that already exist, since they came with a template; adds the others.
    void Build(JsonValue node, GameObject& object);
    void BuildComponent(JsonValue node, GameObject& object, std::vector<Component*>& known);
    void ReadFields();
    void ReadObject(const Part& part);
    void Report(const GameObject& object, const std::string& what) const;
    GameObject* Find(std::string_view path, GameObject& from) const;

    std::string _file;
    std::vector<Part> _parts;
    std::unordered_map<std::string_view, GameObject*> _ids;
    std::unordered_map<std::string_view, GameObject*> _roots;
};
