/*
 * Reduces the server's records to plain texts by key, leaving out those without a value.
 */
#include "backend/ServerFunctions.h"

namespace bingo {

std::map<std::string, std::string> TextsOf(const StoredUserData& data)
{
    std::map<std::string, std::string> texts;
    for(auto& [key, record] : data) if(record.Value) texts[key] = *record.Value;
    return texts;
}

}
