namespace Kelthorn.Look;

/// <summary>
/// Eyes: how far open (1 usual, -1 dead), brow from -1 hurt to 1 fierce or glad, and where they look: 24 degrees is ahead and a little at
/// the viewer.
/// </summary>
public readonly record struct Eyes(float Open = 1, float Brow = 0, float Gaze = Eyes.Default)
{
    public const float Default = 24;
}
