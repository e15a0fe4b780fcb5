/*
 * Returns the kept token while the platform still authorizes the stored user id, and otherwise
 * asks the player anew. The id lives in PersistenceManager and the token with the account, so both
 * are stored and removed together.
 */
#include "backend/SignInWithAppleManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(SignInWithAppleManager);

namespace { constexpr auto UserIdKey = "SignInWithAppleUserId"; }

Task<std::string> SignInWithAppleManager::Login()
{
    auto userId = PersistenceManager::GetString(UserIdKey, "");
    auto token = account->KeptToken();
    if(!userId.empty() && !token.empty() && co_await account->IsAuthorized(userId)) co_return token;
    // Cleared before asking, so that nothing old remains if SignIn throws.
    RemoveUserIdentity();
    auto identity = co_await account->SignIn();
    PersistenceManager::SetString(UserIdKey, identity.UserId);
    PersistenceManager::Save();
    account->KeepToken(identity.Token);
    co_return identity.Token;
}

void SignInWithAppleManager::RemoveUserIdentity()
{
    account->KeepToken("");
    PersistenceManager::DeleteKey(UserIdKey);
    PersistenceManager::Save();
}

}
