using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Sound;

/// <summary>
/// A finished sound on the disk. It is opened anew for each block, and each block carries a sum: whatever has happened to the file meanwhile, nobody hears anything
/// but what was written. A mapped file would end the game if it were cut short.
/// </summary>
internal sealed class SoundFile
{
    private const int FrameBytes = 2 * sizeof(short), BlockBytes = SoundBuffer.Block * FrameBytes;

    private readonly string path;
    private readonly uint[] sums;                           // of each block; the last one is that of length and sums

    private SoundFile(string path, int frames)
    {
        (this.path, Frames) = (path, frames);
        Blocks = (frames + SoundBuffer.Block - 1) / SoundBuffer.Block;
        sums = new uint[Blocks + 1];
    }

    public int Frames { get; }

    public int Blocks { get; }

    private int Head => sizeof(int) + sums.Length * sizeof(uint);

    /// <returns>Null if it isn't there, or not as it was written.</returns>
    public static SoundFile? Open(string path)
    {
        if (!File.Exists(path)) return null;
        using var opened = File.OpenHandle(path, options: FileOptions.RandomAccess);
        long length = RandomAccess.GetLength(opened);
        int frames = 0;
        if (RandomAccess.Read(opened, MemoryMarshal.AsBytes(new Span<int>(ref frames)), 0) < sizeof(int) || frames < 0 || (long)frames * FrameBytes > length) return null;
        var file = new SoundFile(path, frames);
        var sums = MemoryMarshal.AsBytes(file.sums.AsSpan());
        bool isWhole = length == file.Head + (long)frames * FrameBytes && RandomAccess.Read(opened, sums, sizeof(int)) == sums.Length;
        return isWhole && file.sums[^1] == file.SumOfHead() ? file : null;
    }

    /// <summary>Under a name of its own until it is whole.</summary>
    public static SoundFile Write(string path, SoundBuffer sound)
    {
        var file = new SoundFile(path, sound.Frames);
        for (int i = 0; i < file.Blocks; i++) file.sums[i] = Sum(sound.Blocks[i]);
        file.sums[^1] = file.SumOfHead();
        string fresh = path + ".new";
        using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            int frames = file.Frames;
            stream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<int>(in frames)));
            stream.Write(MemoryMarshal.AsBytes(file.sums.AsSpan()));
            foreach (var block in sound.Blocks) stream.Write(MemoryMarshal.AsBytes(block.AsSpan()));
        }
        File.Move(fresh, path, overwrite: true);
        return file;
    }

    /// <returns>False if the file has gone, can't be read or isn't what was written. Then it is removed, so that the next start makes it.</returns>
    public bool Read(int block, short[] into)
    {
        var bytes = MemoryMarshal.AsBytes(into.AsSpan())[..Math.Min(BlockBytes, (Frames - block * SoundBuffer.Block) * FrameBytes)];
        try
        {
            using (var opened = File.OpenHandle(path, options: FileOptions.RandomAccess))
            {
                if (RandomAccess.Read(opened, bytes, Head + (long)block * BlockBytes) == bytes.Length && Sum(MemoryMarshal.Cast<byte, short>(bytes)) == sums[block]) return true;
            }
            File.Delete(path);
        }
        catch (Exception error) when (SoundDiskCache.IsRefused(error)) { }
        return false;
    }

    private uint SumOfHead() => Sum(MemoryMarshal.Cast<uint, short>(sums.AsSpan(..^1))) ^ (uint)Frames;

    private static uint Sum(ReadOnlySpan<short> samples)
    {
        uint sum = uint.MaxValue;
        var wide = MemoryMarshal.Cast<short, ulong>(samples);
        foreach (ulong x in wide) sum = BitOperations.Crc32C(sum, x);
        foreach (short x in samples[(wide.Length * 4)..]) sum = BitOperations.Crc32C(sum, (ushort)x);
        return sum;
    }
}
