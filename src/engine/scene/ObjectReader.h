#pragma once

#include "engine/files/Json.h"
#include "engine/scene/GameObject.h"

// Makes the objects that a scene or template file describes. docs/scenes.md shows the form.
// Components may stand in a list, {"components": [{"type": "Label", …}]}, or by their class: {"Label": {…}}.
// What is wrong is logged with the file, the object and the field, and left out.
class ObjectReader
{
public:
    explicit ObjectReader(std::string file) : _file(std::move(file)) {}

    // A list of objects; references may go from each to any.
    std::vector<std::unique_ptr<GameObject>> Read(JsonValue objects);
    // Into an empty object.
    void Read(JsonValue node, GameObject& object);

private:
    class FieldReader;
    struct Part // whose fields are read once all objects are there
    {
        JsonValue node;
        GameObject* object;
        Component* component; // none for the object's own fields
    };

    // Existing children and components, which came with a template, are changed instead of added.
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
