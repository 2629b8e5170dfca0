#pragma once

class ScrollView2;

// Fills the view with the questions and answers of the table "faq". The spaces follow the window's plank.
void listFaq(ScrollView2* view, float plankHeight);
