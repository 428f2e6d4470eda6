using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A note in a tune. The start and length are in beats.</summary>
internal readonly record struct ScoreNote(float Beat, float Length, Pitch Pitch, float Decibels)
{
    public float End => Beat + Length;
}
