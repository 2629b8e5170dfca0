#pragma once

class BaseMapObject;

// The parts of a yard stand for it, and what grows on locked land for the land.
BaseMapObject& whatIsMeantBy(BaseMapObject& seen);
