// A games service whose sign-in ends when the test says so.
#pragma once

#include "app/start/games_sign_in.h"

#include <utility>

class TestGamesService final : public GamesService
{
public:
    bool IsAuthenticated() const override { return SignedIn; }
    void Authenticate(std::function<void(bool)> done) override { Done = std::move(done); }
    void SignOut() override { SignedIn = false; }
    std::string UserID() const override { return "id"; }
    std::string UserName() const override { return "Vega"; }

    void Answer(bool success)
    {
        SignedIn = success;
        std::exchange(Done, nullptr)(success);
    }

    bool SignedIn = false;
    std::function<void(bool)> Done; // Set while a sign-in is in progress.
};
