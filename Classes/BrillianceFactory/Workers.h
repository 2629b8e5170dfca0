#pragma once

#include <vector>

class Batch;
class FriendIcon;
class PersonalData;

// What both windows of the joint factory do with a friend.

// Null for one whom the game doesn't know.
PersonalData* findWorker(int uid);
// His avatar in a frame, which no tap affects. Without a profile it shows the placeholder.
FriendIcon* makeFramedAvatar(PersonalData* worker, Batch* batch);
// He can be asked to come back to the game.
bool canBeCalledBack(const PersonalData& worker);
// One request to all of them who can.
void callBack(const std::vector<int>& uids);
