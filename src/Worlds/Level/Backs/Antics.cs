namespace Kelthorn.Level;

/// <summary>A movement that an animal in the scenery repeats a few times, such as a hop.</summary>
/// <param name="Start">Start time, in seconds.</param>
/// <param name="Count">Number of repetitions.</param>
/// <param name="Length">Duration of each repetition, in seconds.</param>
internal readonly record struct Antics(float Start, int Count, float Length)
{
    /// <summary>Duration of all repetitions together, in seconds.</summary>
    public float Duration => Count * Length;

    /// <summary>Returns the strength of the movement at a time. It rises to 1 and falls back to 0 in each repetition.</summary>
    public float At(float time) => time > Start && time < Start + Duration ? MathF.Abs(MathF.Sin((time - Start) / Length * MathF.PI)) : 0;
}
