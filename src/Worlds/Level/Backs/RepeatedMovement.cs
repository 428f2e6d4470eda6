namespace Kelthorn.Level;

/// <summary>Timing of a movement that an animal in the scenery repeats a few times, such as a hop.</summary>
/// <param name="StartTime">Start time of the first repetition, in seconds. See <see cref="Look.SceneryState.Time"/>.</param>
/// <param name="Count">Number of repetitions.</param>
/// <param name="RepetitionTime">Duration of each repetition, in seconds.</param>
internal readonly record struct RepeatedMovement(float StartTime, int Count, float RepetitionTime)
{
    /// <summary>Total duration of all repetitions, in seconds.</summary>
    public float TotalDuration => Count * RepetitionTime;

    /// <summary>
    /// Returns the strength of the movement at the given time, in seconds on the same clock as <see cref="StartTime"/>. During each
    /// repetition, it rises from 0 (at rest) to 1 and falls back to 0.
    /// </summary>
    public float GetStrength(float time) =>
        time > StartTime && time < StartTime + TotalDuration
            ? MathF.Abs(MathF.Sin((time - StartTime) / RepetitionTime * MathF.PI))
            : 0;
}
