namespace Kelthorn.Engine;

/// <summary>
/// A line of a <see cref="TextLayout"/>. Start and End are character indices. X and Baseline are relative to the point at which the text is
/// drawn, with y pointing down.
/// </summary>
public readonly record struct TextLine(int Start, int End, float X, float Baseline, float Width, float FontSize)
{
    public float Top => Baseline - TextLayout.Ascent * FontSize;
    public float Bottom => Baseline + TextLayout.Descent * FontSize;
}
