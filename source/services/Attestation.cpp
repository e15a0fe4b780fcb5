/*
 * Keeps one token and hands it out until it expires or a refresh is forced; TokenChanged comes
 * before the caller's answer.
 */
#include "services/Attestation.h"
#include "engine/Codecs.h"

namespace engine {

Task<Attestation::Token> LocalAttestation::GetToken(bool forceRefresh)
{
    co_await NextFrame(); // an answer never comes inside the call
    if(forceRefresh || token.expires <= DateTime::UtcNow()) {
        token = {NewGuid(), DateTime::UtcNow() + TimeSpan::Seconds(3600)};
        TokenChanged();
    }
    co_return token;
}

}
