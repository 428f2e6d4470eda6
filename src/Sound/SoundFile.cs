using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Sound;

/// <summary>
/// A computed sound on disk. The file is opened again for each block, and each block has a checksum, so damaged samples are never played.
/// The file isn't memory-mapped, because the game would crash if a mapped file were truncated.
/// </summary>
internal sealed class SoundFile
{
    private const int FrameBytes = 2 * sizeof(short);
    private const int BlockBytes = SoundBuffer.Block * FrameBytes;

    private readonly string path;
    private readonly uint[] sums;                           // one per block, then one for the length and all other checksums

    private SoundFile(string path, int frames)
    {
        (this.path, Frames) = (path, frames);
        Blocks = (frames + SoundBuffer.Block - 1) / SoundBuffer.Block;
        sums = new uint[Blocks + 1];
    }

    public int Frames { get; }

    public int Blocks { get; }

    private int Head => sizeof(int) + sums.Length * sizeof(uint);

    /// <summary>Opens a sound file. Returns null if it doesn't exist, or if its header or length is wrong.</summary>
    public static SoundFile? Open(string path)
    {
        if (!File.Exists(path)) return null;
        using var opened = File.OpenHandle(path, options: FileOptions.RandomAccess);
        long length = RandomAccess.GetLength(opened);
        int frames = 0;
        int bytesRead = RandomAccess.Read(opened, MemoryMarshal.AsBytes(new Span<int>(ref frames)), 0);
        if (bytesRead < sizeof(int) || frames < 0 || (long)frames * FrameBytes > length) return null;

        var file = new SoundFile(path, frames);
        var sums = MemoryMarshal.AsBytes(file.sums.AsSpan());
        bool isWhole = length == file.Head + (long)frames * FrameBytes && RandomAccess.Read(opened, sums, sizeof(int)) == sums.Length;
        return isWhole && file.sums[^1] == file.SumOfHead() ? file : null;
    }

    /// <summary>Saves a sound. The file gets its final name once it is complete, so that a partly written file is never opened.</summary>
    public static SoundFile Write(string path, SoundBuffer sound)
    {
        var file = new SoundFile(path, sound.Frames);
        for (int i = 0; i < file.Blocks; i++) file.sums[i] = Sum(sound.Blocks[i]);
        file.sums[^1] = file.SumOfHead();

        string temporaryPath = path + ".new";
        using (var stream = new FileStream(temporaryPath, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            int frames = file.Frames;
            stream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<int>(in frames)));
            stream.Write(MemoryMarshal.AsBytes(file.sums.AsSpan()));
            foreach (var block in sound.Blocks) stream.Write(MemoryMarshal.AsBytes(block.AsSpan()));
        }
        File.Move(temporaryPath, path, overwrite: true);
        return file;
    }

    /// <summary>
    /// Reads a block. Returns false if the file is missing, unreadable or damaged. A damaged file is deleted, so that the next run computes
    /// the sound again.
    /// </summary>
    public bool Read(int block, short[] into)
    {
        var bytes = MemoryMarshal.AsBytes(into.AsSpan())[..Math.Min(BlockBytes, (Frames - block * SoundBuffer.Block) * FrameBytes)];
        try
        {
            using (var opened = File.OpenHandle(path, options: FileOptions.RandomAccess))
            {
                int bytesRead = RandomAccess.Read(opened, bytes, Head + (long)block * BlockBytes);
                bool isIntact = bytesRead == bytes.Length && Sum(MemoryMarshal.Cast<byte, short>(bytes)) == sums[block];
                if (isIntact) return true;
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
