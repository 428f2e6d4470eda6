namespace Kelthorn.Look;

/// <summary>Expression and direction of a wispling's eyes.</summary>
/// <param name="Open">How far the eyes are open: 1 is normal, 0 is closed and -1 is dead.</param>
/// <param name="Brow">Mood, from -1 (hurt) to 1 (fierce, or glad if the eyes are closed).</param>
/// <param name="Gaze">Viewing direction, in degrees: 0 is towards the viewer and 90 is straight ahead.</param>
public readonly record struct Eyes(float Open = 1, float Brow = 0, float Gaze = Eyes.DefaultGaze)
{
    /// <summary>Usual viewing direction, in degrees: between the viewer and straight ahead.</summary>
    public const float DefaultGaze = 24;
}
