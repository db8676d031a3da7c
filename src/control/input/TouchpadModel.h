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

    // For TouchpadView.
    float Sensivity() const; // degrees for a pixel of a finger's way
    float TouchDeltaAttack() const { return _touchDeltaAttack; }
    float TouchDeltaAttackContinuosly() const { return _touchDeltaAttackContinuosly; }
    float AngleVerticalLookDown() const { return _angleVerticalLookDown; }
    float AngleVerticalLookUp() const { return _angleVerticalLookUp; }
    float Smooth() const { return _smooth; }
    int SmoothAccuracy() const { return _smoothAccuracy; }

    bool IsRotationBlocked() const { return _blockRotaiton; }
    void SetBlockRotation(bool block) { _blockRotaiton = block; }

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _touchDeltaAttack = 20;             // pixels that a finger may move during a tap
    float _touchDeltaAttackContinuosly = 120; // pixels between a tap and the touch that repeats it
    float _angleVerticalLookDown = 240;       // 180 is straight ahead
    float _angleVerticalLookUp = 130;
    float _sensivity = 0.4f;
    float _minimalSensivity = 0.05f;
    float _smooth = 15;
    int _smoothAccuracy = 2; // decimals
    Vector2 _axes{0, 0};
    bool _blockRotaiton = false;
};
} // namespace Game::Models
