#pragma once

#include "engine/object/Event.h"
#include "engine/object/Fields.h"

namespace Core::Storage
{
// Data that the storage saves under an id, which is also the name of the file.
class IUnique
{
public:
    virtual ~IUnique() = default;
    virtual const std::string& UUID() const = 0;
    virtual void SetUUID(std::string uuid) = 0;
    // The number of a world object that was made at run time; never saved.
    virtual std::uint32_t UUIDPrefix() const = 0;
    virtual void SetUUIDPrefix(std::uint32_t prefix) = 0;
    virtual void Describe(Fields& fields) = 0;
};

// Marks a record that survives a reset of the game.
class IImmortal
{
public:
    virtual ~IImmortal() = default;
};

// The base of every saved record. A model keeps one as a shared pointer, loads it by LoadRecord (an InitableModel
// does that by itself), and calls ChangeData after each write:
//     class PlayerFoodModel::Data : public DataBase
//     {
//     public:
//         float Food = 100;
//         void Describe(Fields& fields) override { DataBase::Describe(fields); fields("Food", Food); }
//     };
//     REGISTER_TYPE_AS("PlayerFoodModel.Data", PlayerFoodModel::Data)
// The names in Describe are the members of the save file: docs/save-format.md lists them.
class DataBase : public Object, public IUnique
{
public:
    // When a change is written. Numbers are bits.
    NAMED_ENUM_IN_CLASS(SaveTime, None = 0, Instantly = 1, Deffered = 2, ChangeContext = 4)

    const std::string& UUID() const override { return _uuid; }
    void SetUUID(std::string uuid) override { _uuid = std::move(uuid); }
    std::uint32_t UUIDPrefix() const override { return _uuidPrefix; }
    void SetUUIDPrefix(std::uint32_t prefix) override { _uuidPrefix = prefix; }
    virtual SaveTime TimeSave() const { return SaveTime::Deffered; }
    void Describe(Fields& fields) override;

    Event<IUnique&, SaveTime> OnDataChanged;
    void ChangeData() { OnDataChanged(*this, TimeSave()); }
    template <class Action>
    void WriteData(Action&& action)
    {
        action();
        ChangeData();
    }

private:
    std::string _uuid;
    std::uint32_t _uuidPrefix = 0;
};

// Reads the record's file, and from then on saves the record whenever it changes. Returns false if there was no such
// file; then the record keeps its defaults.
bool LoadRecord(const std::shared_ptr<IUnique>& record);

// The ids of the immortal records in the scenes that have an index, whether they are loaded or not. Places have none.
std::unordered_set<std::string> ImmortalIds();
} // namespace Core::Storage
