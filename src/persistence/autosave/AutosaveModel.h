#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"

namespace Game::Models
{
// When changed records are written, and when that happened last.
class AutosaveModel : public Component
{
public:
    float SaveInterval() const { return _saveInterval; }
    const std::vector<int>& SaveHours() const { return _saveHours; }
    DateTime LastSaveTime() const { return _lastSaveTime; } // local; the first of all dates before any save
    void Save();                                            // records the time of a save; it writes nothing
    Event<> OnSave;

    void Describe(Fields& fields) override;

private:
    float _saveInterval = 40;    // seconds of game time
    std::vector<int> _saveHours; // hours of the game's day, for players without a shelter
    DateTime _lastSaveTime;
};
} // namespace Game::Models
