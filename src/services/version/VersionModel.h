#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// Which versions may still be played, and where to get a new one. The last result is saved for starts without a
// connection.
class VersionModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsLegal = false;
        std::string VersionLast; // the last version that was refused
        void Describe(Fields& fields) override;
    };

    const std::string& PathVerions() const { return _pathAndroid; } // empty: any version may be played
    const std::string& PathStore() const { return _pathStoreAndroid; }
    float RequestSeconds() const { return _requestSeconds; }

    bool IsLegal() const { return _data->IsLegal; }
    const std::string& VersionLast() const { return _data->VersionLast; }
    void SetIsLegal(bool isLegal); // of the running version
    // Whether a list, with one version per line, contains the running one.
    static bool IsListed(std::string_view list);

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    std::string _pathAndroid;
    std::string _pathIPhone;
    std::string _pathStoreAndroid;
    std::string _pathStoreIOs;
    float _requestSeconds = 10;
};
} // namespace Game::Models
