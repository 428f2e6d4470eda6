namespace Kelthorn.Sound.Synthesis;

/// <summary>Where in a sound something is added: when, how loud (1 is as it is), and from which side (-1 left, 1 right).</summary>
internal readonly record struct Place(float Seconds, float Gain, float Pan)
{
    public static readonly Place Start = new(0, 1, 0);
}
