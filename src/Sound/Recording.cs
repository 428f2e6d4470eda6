using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>A finished sound: 16 bit, left and right in turn, 48,000 frames a second.</summary>
internal sealed class Recording
{
    public static readonly Recording Silence = new(new Stereo());

    public Recording(Stereo sound, int? end = null)
    {
        End = end ?? sound.Length;
        Data = new short[sound.Length * 2];
        for (int i = 0; i < sound.Length; i++)
        {
            Data[2 * i] = (short)(sound.Left[i] * short.MaxValue);
            Data[2 * i + 1] = (short)(sound.Right[i] * short.MaxValue);
        }
    }

    public short[] Data { get; }

    public int Frames => Data.Length / 2;

    /// <summary>Frame at which the next piece of music may begin; what rings on after it overlaps.</summary>
    public int End { get; }
}
