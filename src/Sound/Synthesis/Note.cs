namespace Kelthorn.Sound.Synthesis;

/// <summary>What an instrument is asked to play: a pitch, how long it is held, how much softer than full, and from how many semitones above it comes sliding.</summary>
internal readonly record struct Note(float Hz, float Seconds, float Decibels, int From = 0);
