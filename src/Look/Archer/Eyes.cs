namespace Kelthorn.Look;

/// <summary>Expression and gaze direction of an archer's eyes.</summary>
/// <param name="Open">How far the eyes are open: 1 is normal, 0 is closed and -1 is dead.</param>
/// <param name="Brow">Mood, from -1 (hurt) to 1 (fierce, or happy if the eyes are closed).</param>
/// <param name="Gaze">Gaze direction, in degrees: 0 is towards the viewer and 90 is straight ahead of the archer.</param>
public readonly record struct Eyes(float Open = 1, float Brow = 0, float Gaze = Eyes.DefaultGaze)
{
    /// <summary>Default gaze direction, in degrees: between the viewer and straight ahead.</summary>
    public const float DefaultGaze = 24;

    /// <summary>Creates open eyes with a neutral expression. Without this constructor, <c>new Eyes()</c> would set every value to 0.</summary>
    public Eyes() : this(Open: 1) { }
}
