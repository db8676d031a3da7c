#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// Counts the player's deaths, reports when the player comes back to life, and protects them for a while after that.
class PlayerDeathModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float ImunitetRemaining = 0;
        void Describe(Fields& fields) override;
    };
    class DeathData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int DeathCount = 0;
        void Describe(Fields& fields) override;
    };

    void Revival();       // a new life after a final death
    void PrelimRevival(); // on the spot, or a new start in the tutorial

    Event<> OnPreRevival; // before either of the other two
    Event<> OnRevival;
    Event<> OnRevivalPrelim;

    // While the player is immune, their body needs nothing. The time is in seconds of game time.
    bool IsImmunable() const { return ImmunitetRemaining() > 0; }
    float ImmunitetRemaining() const { return _data->ImunitetRemaining; }
    void BeginImunitet();
    void ImmunitetProcess(float deltaTime);
    Event<> OnBeginImunitet;
    Event<> OnEndImunitet;

    // Who or what has hurt the player. The screen of death names the latest, unless the game was started after the
    // death.
    void NoteHarm(LocalizationKeyID danger) { _latestHarm = danger; }
    std::string CauseOfDeath() const; // "Killed by: wolf", or nothing

    float ImunitetDuration() const { return _imunitetDuration; }
    int DeathCount() const { return _deathData->DeathCount; } // final deaths only
    void UpdateDeathCounter();

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    std::shared_ptr<DeathData> _deathData = Share<DeathData>();
    float _imunitetDuration = 10;
    LocalizationKeyID _latestHarm{};
};
} // namespace Game::Models
