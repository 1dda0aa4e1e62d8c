#pragma once

#include "cloud/backend/NakamaService.h"
#include "engine/core/Guid.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/time/Clock.h"
#include "support/CloudUnderTest.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

#include <memory>

namespace cloud {

/// A development build with a new player, whose phones are `NakamaService` objects.
class CloudTest : public ProgramTest {
protected:
    using Fault = engine::FolderCloud::Fault;

    CloudTest() {
        isDevelopmentBuild = true;
        Start();
    }
    ~CloudTest() override {
        engine::Engine::Stop();
        engine::Clock::Reset();
    }

    NakamaServiceConfig Config(const std::string& server = "standIn") const {
        const engine::CloudAddress address = engine::AddressOfCloud(server, folder);
        return {.ServerUrl = address.Scheme + "://" + address.Host,
                .ServerKey = address.ServerKey,
                .Loggers = {std::make_shared<EngineLogger>(LogLevel::Information)},
                .Authenticators = {std::make_shared<CustomIdAuthenticator>(player)}};
    }
    NakamaService& StartPhone(NakamaServiceConfig config) {
        NakamaService& phone = *_phones.emplace_back(std::make_unique<NakamaService>());
        phone.Run(std::move(config));
        return phone;
    }
    /// A phone that has no stored session, and has logged in.
    NakamaService& SignIn(NakamaServiceConfig config) {
        NakamaServiceData::Remove();
        NakamaService& phone = StartPhone(std::move(config));
        Await(phone.LoginAsync());
        EXPECT_TRUE(phone.SessionReady());
        return phone;
    }

    /// Runs frames until the task is over; gives its result or throws its error.
    template <class T>
    static T Await(const engine::Task<T>& task) {
        EXPECT_TRUE(engine::StepUntil([&] { return task.IsOver(); }));
        return task.Result();
    }
    static void StopClock() { engine::Clock::Set(engine::DateTime::Parse("2030-05-01T10:00:00Z")); }
    static void Pass(double seconds) { engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds)); }
    /// Lets the stand-in fail every request whose address contains the text.
    static void Fail(const std::string& addressPart, Fault fault = Fault::Refused) {
        engine::FolderCloud::Current().FaultOf = [=](const engine::WebRequest& request) {
            return request.Address.find(addressPart) == std::string::npos ? Fault::None : fault;
        };
    }
    static void Heal() { engine::FolderCloud::Current().FaultOf = nullptr; }

    std::string player = engine::Guid::New().ToString();

private:
    std::vector<std::unique_ptr<NakamaService>> _phones;
};

}  // namespace cloud
