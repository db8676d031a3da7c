#include "persistence/InitableModel.h"
namespace Core::Storage
{
void InitableModel::OnEnable()
{
    Init();
    OnInited();
}

void InitableModel::Init()
{
    if (std::exchange(_inited, true))
        return;
    if (const auto record = DataBase())
        LoadRecord(record);
}
} // namespace Core::Storage
