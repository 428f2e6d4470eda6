using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>A finished sound: 16 bit, left and right in turn, 48,000 frames a second.</summary>
internal sealed unsafe class Recording
{
    public static readonly Recording Silence = new(new Stereo());

    private readonly short[] made = [];
    private readonly short* kept;
    private readonly int length;

    public Recording(Stereo sound, int? end = null)
    {
        End = end ?? sound.Length;
        made = new short[length = sound.Length * 2];
        for (int i = 0; i < sound.Length; i++)
        {
            made[2 * i] = (short)(sound.Left[i] * short.MaxValue);
            made[2 * i + 1] = (short)(sound.Right[i] * short.MaxValue);
        }
    }

    /// <param name="file">Holds nothing but the sound. It is open until the program ends, and comes into memory as it is heard.</param>
    /// <param name="end">As for one that was made.</param>
    public Recording(string file, int? end)
    {
        length = (int)(new FileInfo(file).Length / sizeof(short));
        End = end ?? Frames;
        if (length == 0) return;
        using var opened = MemoryMappedFile.CreateFromFile(file, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        byte* first = null;
        opened.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read).SafeMemoryMappedViewHandle.AcquirePointer(ref first);
        kept = (short*)first;
    }

    public ReadOnlySpan<short> Data => kept is null ? made : new ReadOnlySpan<short>(kept, length);

    public ReadOnlySpan<byte> Bytes => MemoryMarshal.AsBytes(Data);

    public int Frames => length / 2;

    /// <summary>Frame at which the next piece of music may begin; what rings on after it overlaps.</summary>
    public int End { get; }
}
