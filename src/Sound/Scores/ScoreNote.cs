using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A note in a tune, with its start and length in beats and its volume in decibels.</summary>
internal readonly record struct ScoreNote(float Beat, float Length, Pitch Pitch, float Decibels)
{
    public float End => Beat + Length;
}
