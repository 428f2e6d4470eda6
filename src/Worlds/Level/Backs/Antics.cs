namespace Kelthorn.Level;

/// <summary>Something that a creature does a few times in a row.</summary>
/// <param name="Start">When it begins.</param>
/// <param name="Count">How often.</param>
/// <param name="Length">Seconds for each time.</param>
internal readonly record struct Antics(float Start, int Count, float Length)
{
    public float Duration => Count * Length;

    /// <summary>Up to 1 and back to 0 for each time; 0 before and after.</summary>
    public float At(float time) => time > Start && time < Start + Duration ? MathF.Abs(MathF.Sin((time - Start) / Length * MathF.PI)) : 0;
}
