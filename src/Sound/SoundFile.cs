using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Sound;

/// <summary>
/// A sound in the disk cache. Each block has a checksum, so damaged samples are never played. The file isn't memory-mapped, because the
/// game would crash if a mapped file were truncated.
/// </summary>
internal sealed class SoundFile
{
    private const int FrameBytes = 2 * sizeof(short);
    private const int BlockBytes = SoundBuffer.BlockFrames * FrameBytes;

    private readonly string path;
    private readonly uint[] checksums;                      // one per block, then one for the length and all other checksums

    private SoundFile(string path, int frames)
    {
        (this.path, Frames) = (path, frames);
        BlockCount = (frames + SoundBuffer.BlockFrames - 1) / SoundBuffer.BlockFrames;
        checksums = new uint[BlockCount + 1];
    }

    public int Frames { get; }

    public int BlockCount { get; }

    private int HeaderBytes => sizeof(int) + checksums.Length * sizeof(uint);

    /// <summary>Opens a sound file. Returns null if it doesn't exist, or if its header or length is wrong.</summary>
    public static SoundFile? Open(string path)
    {
        if (!File.Exists(path)) return null;
        using var handle = File.OpenHandle(path, options: FileOptions.RandomAccess);
        long length = RandomAccess.GetLength(handle);
        int frames = 0;
        int bytesRead = RandomAccess.Read(handle, MemoryMarshal.AsBytes(new Span<int>(ref frames)), 0);
        if (bytesRead < sizeof(int) || frames < 0 || (long)frames * FrameBytes > length) return null;

        var file = new SoundFile(path, frames);
        var checksums = MemoryMarshal.AsBytes(file.checksums.AsSpan());
        bool isComplete = length == file.HeaderBytes + (long)frames * FrameBytes && RandomAccess.Read(handle, checksums, sizeof(int)) == checksums.Length;
        return isComplete && file.checksums[^1] == file.GetHeaderChecksum() ? file : null;
    }

    /// <summary>
    /// Writes a sound to disk. Uses a temporary file that is renamed once it is complete, so a partly written file is never opened.
    /// </summary>
    public static SoundFile Write(string path, SoundBuffer sound)
    {
        var file = new SoundFile(path, sound.Frames);
        for (int i = 0; i < file.BlockCount; i++) file.checksums[i] = GetChecksum(sound.Blocks[i]);
        file.checksums[^1] = file.GetHeaderChecksum();

        string temporaryPath = path + ".new";
        using (var stream = new FileStream(temporaryPath, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            int frames = file.Frames;
            stream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<int>(in frames)));
            stream.Write(MemoryMarshal.AsBytes(file.checksums.AsSpan()));
            foreach (var block in sound.Blocks) stream.Write(MemoryMarshal.AsBytes(block.AsSpan()));
        }
        File.Move(temporaryPath, path, overwrite: true);
        return file;
    }

    /// <summary>
    /// Reads a block of samples. Returns false if the file is missing, unreadable or damaged. Deletes a damaged file, so that the next run
    /// synthesises the sound again.
    /// </summary>
    public bool Read(int block, short[] output)
    {
        var bytes = MemoryMarshal.AsBytes(output.AsSpan())[..Math.Min(BlockBytes, (Frames - block * SoundBuffer.BlockFrames) * FrameBytes)];
        try
        {
            using (var handle = File.OpenHandle(path, options: FileOptions.RandomAccess))
            {
                int bytesRead = RandomAccess.Read(handle, bytes, HeaderBytes + (long)block * BlockBytes);
                bool isIntact = bytesRead == bytes.Length && GetChecksum(MemoryMarshal.Cast<byte, short>(bytes)) == checksums[block];
                if (isIntact) return true;
            }
            File.Delete(path);
        }
        catch (Exception error) when (SoundDiskCache.IsFileError(error)) { }
        return false;
    }

    private uint GetHeaderChecksum() => GetChecksum(MemoryMarshal.Cast<uint, short>(checksums.AsSpan(..^1))) ^ (uint)Frames;

    private static uint GetChecksum(ReadOnlySpan<short> samples)
    {
        uint checksum = uint.MaxValue;
        var wide = MemoryMarshal.Cast<short, ulong>(samples);
        foreach (ulong x in wide) checksum = BitOperations.Crc32C(checksum, x);
        foreach (short x in samples[(wide.Length * 4)..]) checksum = BitOperations.Crc32C(checksum, (ushort)x);
        return checksum;
    }
}
