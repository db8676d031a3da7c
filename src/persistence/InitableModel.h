#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Core::Storage
{
// A model that loads its saved record when it is first enabled. Derived classes provide the record by DataBase, and
// continue in OnInited.
class InitableModel : public Component
{
public:
    void OnEnable() override;

    bool Inited() const { return _inited; }
    // Loads the record, unless it is already loaded.
    void Init();
    // Writes the record now, if it was changed.
    void SaveData();

protected:
    virtual std::shared_ptr<Core::Storage::DataBase> DataBase() const = 0; // may be none
    virtual void OnInited() {}                                             // each time it is enabled

private:
    bool _inited = false;
};

// The same for a record that is set in the scene.
template <class T>
class ModelBase : public InitableModel
{
public:
    std::shared_ptr<T> dataBase = Share<T>();
    void Describe(Fields& fields) override { fields("dataBase", dataBase); }

    bool IsDataBaseInited() const { return Inited(); }
    void InitData() { Init(); }

protected:
    virtual void OnDataBaseInited() {}

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const final { return dataBase; }
    void OnInited() final { OnDataBaseInited(); }
};
} // namespace Core::Storage
