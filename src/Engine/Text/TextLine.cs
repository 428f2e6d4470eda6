namespace Kelthorn.Engine;

/// <summary>A line of a text in its place: its characters, and where it stands, seen from where the text is drawn.</summary>
public readonly record struct TextLine(int Start, int End, float X, float Baseline, float Width, float Size)
{
    public float Top => Baseline - TextLayout.Ascent * Size;
    public float Bottom => Baseline + TextLayout.Descent * Size;
}
