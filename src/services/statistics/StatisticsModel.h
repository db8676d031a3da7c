#pragma once

#include "engine/object/Event.h"
#include "persistence/InitableModel.h"

enum class TargetID : int;
enum class WorldObjectID : int;

namespace Game::Models
{
// What the player did in this life, for the lose screen and the tomb.
class StatisticsModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::uint32_t KilledAll = 0;
        std::uint32_t KilledAnimal = 0;
        std::uint32_t KilledZombie = 0;
        std::uint32_t KilledSkeleton = 0;
        std::uint32_t CraftedItems = 0;
        std::uint32_t BarrelsDestroyed = 0;
        std::uint32_t GatheredResources = 0;
        float TimeGameSession = 0;
        std::uint64_t StartAliveTimeTicks = 0;
        void Describe(Fields& fields) override;
    };

    std::uint32_t KilledAll() const { return _data->KilledAll; }
    std::uint32_t KilledAnimal() const { return _data->KilledAnimal; }
    std::uint32_t KilledZombie() const { return _data->KilledZombie; }
    std::uint32_t KilledSkeleton() const { return _data->KilledSkeleton; }
    std::uint32_t CraftedItems() const { return _data->CraftedItems; }
    std::uint32_t BarrelsDestroyed() const { return _data->BarrelsDestroyed; }
    std::uint32_t GatheredResources() const { return _data->GatheredResources; }
    float TimeGameSession() const { return _data->TimeGameSession; }                 // seconds of play
    std::uint64_t StartAliveTimeTicks() const { return _data->StartAliveTimeTicks; } // in ticks of GameDurationTicks

    // Call Kill for each of the player's kills, and then also the function for its kind.
    void Kill() { Add(&Data::KilledAll, 1); }
    void KillAnimal() { Add(&Data::KilledAnimal, 1); }
    void KillZombie() { Add(&Data::KilledZombie, 1); }
    void KillSkeleton() { Add(&Data::KilledSkeleton, 1); }
    void CraftItem() { Add(&Data::CraftedItems, 1); }
    void BarrelDestroy() { Add(&Data::BarrelsDestroyed, 1); }
    void GatherResource(std::uint32_t count) { Add(&Data::GatheredResources, count); }
    void AddSesionTime(float seconds) { Add(&Data::TimeGameSession, seconds); }
    void SetStartAliveTimeTicks(std::uint64_t ticks);
    void ResetSessionData(); // resets everything but the start of the life

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    template <class T>
    void Add(T Data::*field, std::type_identity_t<T> amount)
    {
        (*_data).*field += amount;
        _data->ChangeData();
    }

    std::shared_ptr<Data> _data = Share<Data>();
};

// Reports destroyed world objects and who destroyed them.
class StatisticWorldObjectsNodel : public Component
{
public:
    void Kill(TargetID killer, WorldObjectID object) { OnKill(killer, object); }
    Event<TargetID, WorldObjectID> OnKill;
};
} // namespace Game::Models
