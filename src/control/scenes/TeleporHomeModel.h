#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Offers the player a free way home. A controller asks them a little later. The offer is owed until the player
// answers, even if the game ends before.
class TeleporHomeModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsOwed = false;
        void Describe(Fields& fields) override;
    };

    Event<> OnShowPopup;
    void ShowPopup();
    float ShowDelay() const { return showDelay; } // seconds

    bool IsOwed() const { return _data->IsOwed; }
    void SetOwed(bool isOwed);

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    float showDelay = 5;
};
} // namespace Game::Models
