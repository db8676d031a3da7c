#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/GameObject.h"
#include "world/objects/IData.h"

namespace Game
{
NAMED_ENUM(
    WorldObjectCreationType, None,
    World,   // numbered, and made again each time its scene loads
    Spawner) // made anew by a spawner of its scene

// Sits on the root of every object that is put into the world at run time: bags, stations, tombs, building parts. Such
// objects are made by WorldObjectCreator. To remove one, call Delete and then destroy the object.
class WorldObjectModel : public Component, public IData
{
public:
    // Where the object stood when it was last saved.
    class WorldObjectData : public Core::Storage::DataBase
    {
    public:
        Vector3 Position{};
        Vector3 Scale{1, 1, 1};
        Quaternion Rotation = glm::identity<Quaternion>();
        void Describe(Fields& fields) override;
    };

    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    enum WorldObjectCreationType WorldObjectCreationType() const { return _creationType; }
    void SetCreationType(enum WorldObjectCreationType type) { _creationType = type; }

    std::uint32_t ID = 0;                            // its number; 0 if it was spawned
    enum EnvironmentSceneID EnvironmentSceneID = {}; // where it was created

    // The position in the record, not that of the object's transform.
    const std::shared_ptr<WorldObjectData>& Data() const { return _data; }
    Vector3 Position() const { return _data->Position; }
    Quaternion Rotation() const { return _data->Rotation; }
    Vector3 Scale() const { return _data->Scale; }
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetScale(const Vector3& scale);
    void MoveTo(const Vector3& position, const Quaternion& rotation); // the object itself, too

    // Names the records of a component that was added later, as if it had been there from the start.
    void Adopt(const Game::Uniques& records) const;

    // The records of all components of the object, including inactive ones.
    Game::Uniques AllRecords() const;

    // Forgets the object and its saved records; the object itself stays.
    void Delete();
    Event<> OnPreDelete;
    Event<> OnDelete;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<WorldObjectData> _data = Share<WorldObjectData>();
    enum WorldObjectID _worldObjectID = {};
    enum WorldObjectCreationType _creationType = WorldObjectCreationType::None;
};
} // namespace Game
