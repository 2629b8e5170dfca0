#pragma once

// Opens the game services' form for a message to the support. The ids are those of its two headings' phrases.
void openFeedbackForm(const char* nameId, const char* titleId);
