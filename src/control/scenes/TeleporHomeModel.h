#pragma once

#include "core/ids/EnvironmentSceneID.h"
#include "engine/math/Vectors.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// Offers the player a free way home, from where they have earned it or from the island. A controller asks them a little
// later. The offer is owed until the player answers or is home, even if the game ends before.
class TeleporHomeModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsOwed = false;
        EnvironmentSceneID EarnedIn{}; // and where there
        Vector3 EarnedAt;
        void Describe(Fields& fields) override;
    };

    Event<> OnShowPopup;
    void ShowPopup();
    float ShowDelay() const { return showDelay; } // seconds

    bool IsOwed() const { return _data->IsOwed; }
    void SetOwed(bool isOwed);
    bool IsEarnedHere() const; // whether the player is still where it became owed

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    float showDelay = 5;
};
} // namespace Game::Models
