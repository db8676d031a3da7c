#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// What the screens of death offer, and what the player chose there.
class LoseViewModel : public Component
{
public:
    // Where the tomb of the last final death stands.
    class Data : public Core::Storage::DataBase
    {
    public:
        Vector3 PivotPosition, PivotForward, PivotUp, PivotRigth;
        bool HasTomb = false; // what the player carried is in it, and so no longer the player's
        void Describe(Fields& fields) override;
    };
    class ResurrectData : public Core::Storage::DataBase
    {
    public:
        int ResurrectWatchCount = 0;   // resurrections paid with an advert
        bool ShouldCreateTomb = false; // from a death until it is undone, or final
        void Describe(Fields& fields) override;
    };
    class TutorialResurrectData : public Core::Storage::DataBase
    {
    public:
        bool HasResurrected = false;
        void Describe(Fields& fields) override;
    };

    Event<> OnPlayAgain;
    Event<> OnEndResurrectTime;
    Event<> OnRessurect;
    void PlayAgain() { OnPlayAgain(); }
    void EndResurrectTime() { OnEndResurrectTime(); }
    void RessurectAction() { OnRessurect(); }

    const Data& Pivot() const { return *_data; }
    void SetPivot(const Transform& place, bool hasTomb);
    // From the final death to the next life. What the player still carries lies in the tomb, and will be gone.
    bool IsBuried() const;

    int ResurrectWatchCount() const { return _resurrectData->ResurrectWatchCount; }
    void UpdateResurrectWatchCount(); // one more
    bool ShouldCreateTomb() const { return _resurrectData->ShouldCreateTomb; }
    void SetShouldCreateTomb() { WriteShouldCreateTomb(true); }
    void ResetShouldCreateTomb() { WriteShouldCreateTomb(false); }

    // The player came back from a death in the tutorial. It happens once.
    bool HasTutorialResurrected() const { return _tutorialResurrectData->HasResurrected; }
    void TutorialResurrect();

    float ResurrectTimeWait = 10;          // seconds to choose a resurrection
    int WatchCountToResurrectGold = 3;     // adverts, then only coins
    Vector3 CameraTombOffset{0, 3, -4};    // of the camera, along the tomb's axes
    Vector3 CameraPivotOffset{0, 0.5f, 0}; // of what it looks at, along the world's

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void WriteShouldCreateTomb(bool value);

    std::shared_ptr<Data> _data = Share<Data>();
    std::shared_ptr<ResurrectData> _resurrectData = Share<ResurrectData>();
    std::shared_ptr<TutorialResurrectData> _tutorialResurrectData = Share<TutorialResurrectData>();
};

// Asks for a new life, for screens of death that are made otherwise.
class LoseMainViewModel : public Component
{
public:
    Event<> OnPlayAgain;
    void PlayAgain() { OnPlayAgain(); }
};
} // namespace Game::Models
