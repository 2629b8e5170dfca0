#pragma once

#include <map>
#include <string>
#include <vector>

// What the social SDK and the game tell each other.
namespace kssocial {

enum class SocialNetwork : int {
    Mobile = 0, // no network: the device alone
    Facebook = 1,
    Twitter = 2,
    Pelmora = 3,
    MyQuorvo = 4,
    GooglePlay = 7,
    Kestro = 8,
    GameCenter = 9,
};

struct KSSocialException {
    SocialNetwork socialNetwork = SocialNetwork::Mobile;
    int code = 0;
    std::string type; // the simple name of its Java class
    std::string description;
};

struct KSSocialUser {
    int socialId = 0; // the network
    std::string userId{};
    std::string nick{};
    std::string fullName{};
    std::string firstName{};
    std::string lastName{};
    std::string middleName{};
    int birthDay = 0;
    int birthMonth = 0;
    int birthYear = 0;
    std::string avatarUrl{};
    std::string location{};
    std::string gender{};
    int age = 0;
};

struct KSSAuthInfo {
    int socialId = 0;
    std::string accessToken;
    std::string tokenSecret;
    long long expirationDate = 0;
};

struct KSSocialPost {
    std::string message;
    std::string name;
    std::string caption;
    std::string description;
    std::string link;
    std::string imageURL;
};

struct KSSocialInvite {
    std::string message;
    std::string data;
    bool frictionless = false;
    std::vector<std::string> userIdsToInvite; // without any the network asks whom
};

struct KSSocialOpenGraphRequest {
    std::string nameSpace;
    std::string action;
    std::map<std::string, std::string> params;
};

// An account that the device itself keeps. This platform has none.
struct KSSocialSystemAccount {};

// The numbers of these belong to the Java side.
enum class KSSGamesAchievementAction : int {};
enum class KSSGamesLeaderboardScoreTimeSpan : int {};
enum class KSSGamesLeaderboardScoreCollection : int {};
enum class KSSGamesScoreListType : int {};
enum class KSSGamesScoreListDirection : int {};

struct KSSGamesAchievement {
    SocialNetwork socialNetwork = SocialNetwork::GooglePlay;
    std::string achievementId;
    std::string name;
    std::string description;
    bool isIncremental = false;
    int state = 0;
    int currentSteps = 0;
    int totalSteps = 0;
};

struct KSSGamesLeaderboard {
    SocialNetwork socialNetwork = SocialNetwork::GooglePlay;
    std::string leaderboardId;
    std::string name;
    bool isAscending = false;
};

struct KSSGamesLeaderboardScore {
    SocialNetwork socialNetwork = SocialNetwork::GooglePlay;
    std::string leaderboardId;
    long long rank = 0;
    long long rawScore = 0;
    std::string displayRank;
    std::string displayScore;
    KSSocialUser player;
};

}
