namespace Kelthorn.Sound.Synthesis;

/// <summary>A note for an instrument to play.</summary>
/// <param name="Hz">Pitch in Hz.</param>
/// <param name="Seconds">How long the note is held, in seconds.</param>
/// <param name="Decibels">Gain in dB. 0 is normal volume. Softer notes also sound duller.</param>
/// <param name="SlideFrom">
/// Start of a slide into this note, in semitones relative to the note. Negative if the slide starts lower, 0 for no slide.
/// </param>
internal readonly record struct Note(float Hz, float Seconds, float Decibels, int SlideFrom = 0);
