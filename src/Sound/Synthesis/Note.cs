namespace Kelthorn.Sound.Synthesis;

/// <summary>A note for an instrument to play.</summary>
/// <param name="Hz">Pitch.</param>
/// <param name="Seconds">How long the note is held.</param>
/// <param name="Decibels">Gain in dB. 0 is normal volume. Softer notes also sound duller.</param>
/// <param name="SlideFrom">
/// Pitch from which the instrument slides to this note, in semitones above it. Negative if it is lower, 0 for no slide.
/// </param>
internal readonly record struct Note(float Hz, float Seconds, float Decibels, int SlideFrom = 0);
