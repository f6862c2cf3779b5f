#pragma once
struct Source;
class Art;
class Texts;

// Reads every view as the game will, and notes what is wrong: unknown sprites, styles, texts, animations, attributes.
void CheckViews(Source& source, const Art& art, const Texts& texts);
