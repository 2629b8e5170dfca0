#pragma once

class BaseMapObject;

// For what is felled or cleared with a tool.

// That of its item, if it has one.
void playDestroySound(BaseMapObject& object);
// Its record goes and its place is free. The picture stays for a last animation, until it is taken off its
// cell.
void removeAllButPicture(BaseMapObject& object);
