using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>One note of a finished score. Times are in beats.</summary>
internal readonly record struct ScoreNote(float Beat, float Length, Pitch Pitch, float Decibels)
{
    public float End => Beat + Length;
}
