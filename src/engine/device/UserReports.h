#pragma once

#include "engine/object/Event.h"

#include <map>
#include <string>

// A player's report of a problem.
struct UserReport : Object
{
    struct Attachment
    {
        std::string name;
        std::string fileName;
        std::string contentType;
        std::string content;
    };

    std::string projectId;
    std::string summary;
    std::map<std::string, std::string> deviceData;
    std::vector<std::string> screenshots; // PNG
    std::vector<Attachment> attachments;
    std::vector<std::pair<std::string, std::string>> dimensions;
    std::vector<std::pair<std::string, std::string>> fields;
};

class UserReports : public Object
{
public:
    virtual void Configure(bool isSelfReporting, bool sendsToAnalytics) = 0;
    virtual void ClearScreenshots() = 0;
    virtual void TakeScreenshot(int maxWidth, int maxHeight) = 0;
    // Creates a report with the screenshots taken so far. The answer repeats the caller's number, since it may come
    // when the next report is already wanted.
    virtual void Create(int number) = 0;
    virtual void Send(std::shared_ptr<UserReport> report) = 0;

    Event<int, const std::shared_ptr<UserReport>&> OnCreated;    // none if it failed
    Event<const std::shared_ptr<UserReport>&, float> OnProgress; // 0..1 of the upload
    Event<const std::shared_ptr<UserReport>&, bool> OnSent;      // whether it arrived
};
