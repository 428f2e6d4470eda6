using System.Buffers;
using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// Samples of a clip, as interleaved 16-bit stereo at 48 kHz. Sounds in the disk cache are streamed: only the blocks needed next are kept
/// in memory. If the file is missing or damaged, the sound is synthesised again and stays in memory.
/// </summary>
internal sealed class SoundBuffer
{
    /// <summary>Length of a block in audio frames, about a third of a second. Sounds are read from disk block by block.</summary>
    public const int BlockFrames = 1 << 14;

    /// <summary>Number of blocks to load ahead, including the current one. They cover two seconds, because disks can be slow.</summary>
    public const int ReadAheadBlocks = 6;

    public static readonly SoundBuffer Silence = new(new StereoSound());

    /// <summary>Number of blocks at the start of a playing sound that always stay in memory, ready for the next loop.</summary>
    private const int PinnedBlocks = 2;

    private static readonly BlockingCollection<SoundBuffer> readQueue = []; // sounds with blocks to load from disk

    private readonly short[]?[] blocks;                     // filled by the reader thread, cleared by the mixing thread
    private readonly bool[] requestedBlocks;
    private readonly Func<SoundBuffer> recompute = () => Silence;
    private volatile SoundFile? file;
    private int listeners;

    static SoundBuffer() => new Thread(ProcessReadQueue) { IsBackground = true, Name = "sounds from the disk" }.Start();

    /// <param name="sound">Samples to convert to 16 bits.</param>
    /// <param name="end">
    /// Audio frame at which the sound loops or the next tune can begin, or null for the full length. See <see cref="End"/>.
    /// </param>
    public SoundBuffer(StereoSound sound, int? end = null)
    {
        (Frames, End) = (sound.Length, end ?? sound.Length);
        blocks = new short[(Frames + BlockFrames - 1) / BlockFrames][];
        requestedBlocks = new bool[blocks.Length];
        for (int i = 0; i < blocks.Length; i++) blocks[i] = CreateBlock(sound, i * BlockFrames, Math.Min(BlockFrames, Frames - i * BlockFrames));
    }

    /// <param name="file">File that contains the samples.</param>
    /// <param name="end">
    /// Audio frame at which the sound loops or the next tune can begin, or null for the full length. See <see cref="End"/>.
    /// </param>
    /// <param name="recompute">Called to synthesise the sound again if the file can't be read.</param>
    public SoundBuffer(SoundFile file, int? end, Func<SoundBuffer> recompute)
    {
        (this.file, this.recompute, Frames, End) = (file, recompute, file.Frames, end ?? file.Frames);
        blocks = new short[file.BlockCount][];
        requestedBlocks = new bool[blocks.Length];
    }

    /// <summary>Total length in audio frames, including notes that ring out after <see cref="End"/>.</summary>
    public int Frames { get; }

    /// <summary>Audio frame at which the sound loops or the next tune can begin. The last notes may ring out beyond it.</summary>
    public int End { get; }

    /// <summary>Sample blocks in playback order. A block that isn't in memory is null.</summary>
    public IReadOnlyList<short[]?> Blocks => blocks;

    /// <summary>Starts loading a block and the next few from disk, unless they are already in memory.</summary>
    public void RequestBlocks(int firstBlock)
    {
        if (file is null) return;
        bool isNew = false;
        for (int i = firstBlock; i < Math.Min(firstBlock + ReadAheadBlocks, blocks.Length); i++)
        {
            if (requestedBlocks[i] || blocks[i] is not null) continue;
            requestedBlocks[i] = isNew = true;
        }
        if (isNew) readQueue.Add(this);
    }

    /// <summary>
    /// Registers a voice that will play the sound from the start, and starts loading the first blocks. Each call must be matched by a call
    /// to <see cref="RemoveListener"/>.
    /// </summary>
    public void AddListener()
    {
        Interlocked.Increment(ref listeners);
        RequestBlocks(0);
    }

    /// <summary>
    /// Unregisters a voice. Once no voice is left, frees all blocks that can be loaded from disk again. Call this on the mixing thread.
    /// </summary>
    public void RemoveListener()
    {
        if (Interlocked.Decrement(ref listeners) > 0) return;
        for (int i = 0; i < blocks.Length; i++) FreeBlock(i);
    }

    /// <summary>
    /// Prepares playback from the given audio frame: requests the next blocks and frees the previous one. Returns whether the samples are
    /// in memory. Call this on the mixing thread, for a registered voice.
    /// </summary>
    public bool AdvanceTo(int frame)
    {
        int block = frame / BlockFrames;
        if (block >= blocks.Length) return true;
        RequestBlocks(block);
        if (block > PinnedBlocks && listeners == 1) FreeBlock(block - 1);
        return blocks[block] is not null && blocks[Math.Min(block + 1, blocks.Length - 1)] is not null;
    }

    /// <summary>
    /// Copies samples to the output, starting at a frame for which <see cref="AdvanceTo"/> has returned true. At the end of the sound,
    /// continues from the start if the sound loops, or fills the rest with silence.
    /// </summary>
    public void Read(int frame, Span<short> output, bool loops)
    {
        int end = loops ? End : Frames;
        while (output.Length > 0)
        {
            if (frame >= end)
            {
                if (!loops) break;
                frame %= end;
            }

            int at = frame % BlockFrames;
            int count = Math.Min(Math.Min(BlockFrames - at, end - frame), output.Length / 2);
            if (blocks[frame / BlockFrames] is not { } block) break;

            block.AsSpan(2 * at, 2 * count).CopyTo(output);
            output = output[(2 * count)..];
            frame += count;
        }

        output.Clear();
    }

    /// <summary>Converts part of a sound to a 16-bit block.</summary>
    private static short[] CreateBlock(StereoSound sound, int from, int frames)
    {
        var block = new short[2 * frames];
        for (int i = 0; i < frames; i++)
        {
            block[2 * i] = (short)(sound.Left[from + i] * short.MaxValue);
            block[2 * i + 1] = (short)(sound.Right[from + i] * short.MaxValue);
        }
        return block;
    }

    private static void ProcessReadQueue()
    {
        foreach (var buffer in readQueue.GetConsumingEnumerable()) buffer.ReadRequestedBlocks();
    }

    private void ReadRequestedBlocks()
    {
        for (int i = 0; i < blocks.Length && file is { } source; i++)
        {
            if (!requestedBlocks[i]) continue;
            if (blocks[i] is not null)
            {
                // Two threads have requested the block, and the first request has already been processed.
                requestedBlocks[i] = false;
                continue;
            }

            var block = ArrayPool<short>.Shared.Rent(2 * BlockFrames);
            if (!source.Read(i, block))
            {
                // The file is damaged or missing. From now on, the sound stays in memory.
                file = null;
                Task.Run(() => recompute().blocks.CopyTo(blocks, 0));
                return;
            }

            Volatile.Write(ref blocks[i], block);
            requestedBlocks[i] = false;
        }
    }

    private void FreeBlock(int i)
    {
        if (file is null || blocks[i] is not { } block) return;

        // If the block has just been replaced because the sound was synthesised again, keep the new one.
        if (Interlocked.CompareExchange(ref blocks[i], null, block) == block)
            ArrayPool<short>.Shared.Return(block);
    }
}
