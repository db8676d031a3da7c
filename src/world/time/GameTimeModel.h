#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The game's clock, in ticks of 100 ns. A new game begins at a set time of day, which the clock shows and which doesn't
// count as time played.
class GameTimeModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::uint64_t Ticks = 0; // played
        std::uint64_t EnviroTicks = 0;
        void Describe(Fields& fields) override;
    };

    std::uint64_t Ticks() const { return _data->Ticks + _startTicks; }
    void SetTicks(std::uint64_t ticks);
    std::uint64_t StartTicks() const { return _startTicks; }
    std::uint64_t GameDurationTicks() const { return _data->Ticks; }

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::uint64_t _startTicks = 0;
};
} // namespace Game::Models
