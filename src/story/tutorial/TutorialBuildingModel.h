#pragma once

#include "persistence/InitableModel.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;
} // namespace Framewright::Runtimes

namespace Game::Models
{
// The rules for building while the tutorial isn't complete. It remembers the parts that were built then, because they
// cost less.
class TutorialBuildingModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<std::uint32_t> TutorialModeConstructionIds;
        void Describe(Fields& fields) override;
    };

    bool TutorialStage() const; // true until the tutorial is complete
    // The numbers of the world objects.
    const std::vector<std::uint32_t>& TutorialModeConstructionIds() const { return _data->TutorialModeConstructionIds; }
    void RegisterTutorialModeConstruction(std::uint32_t id);

    // The builder asks these: may a part stand at this socket (or at none), and may others snap to the sockets of this
    // part? Without an answer everything is allowed.
    Hook<bool(Ref<Framewright::Runtimes::SocketBehaviour>)> OnIsPlacementAllowed;
    Hook<bool(const Framewright::Runtimes::PartBehaviour&)> OnCanPartSnap;

    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
