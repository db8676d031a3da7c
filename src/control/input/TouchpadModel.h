#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// How strongly the view follows the player's finger, and whether it may.
class TouchpadModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        float SensativityModificator = 0.5f;
        void Describe(Fields& fields) override;
    };

    float SensativityModificator() const { return _data->SensativityModificator; } // 0..1
    void SetSensativityModificator(float value);
    Event<> OnSensativityModificatorChanged;

    Vector2 Axes() const { return _blockRotaiton ? Vector2(0, 0) : _axes; }
    void SetAxes(float x, float y) { _axes = {x, y}; }
    void SetDefaultAxes() { _axes = {0, 0}; }
    void Interaction() { OnInteraction(); }
    Event<> OnInteraction;

    bool IsRotationBlocked() const { return _blockRotaiton; }
    void SetBlockRotation(bool block) { _blockRotaiton = block; }

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
    Vector2 _axes{0, 0};
    bool _blockRotaiton = false;
};
} // namespace Game::Models
