using System.Buffers;
using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// A computed sound, as interleaved 16-bit stereo samples at 48 kHz. If the sound is stored on disk, only the blocks that are about to be
/// played are in memory. If its file is missing or damaged, the sound is computed again and stays in memory.
/// </summary>
internal sealed class SoundBuffer
{
    /// <summary>Number of audio frames in a block, which lasts a third of a second. Sounds are read from disk block by block.</summary>
    public const int Block = 1 << 14;

    /// <summary>Number of blocks to load in advance, including the current one, because disks can be slow.</summary>
    public const int Ahead = 6;

    public static readonly SoundBuffer Silence = new(new Stereo());

    /// <summary>Number of blocks at the beginning that stay in memory while a sound is playing, because a loop returns to them.</summary>
    private const int Always = 2;

    private static readonly BlockingCollection<SoundBuffer> unread = [];            // sounds that have requested blocks

    private readonly short[]?[] blocks;                     // filled by the reader thread, cleared by the mixing thread
    private readonly bool[] asked;
    private readonly Func<SoundBuffer> make = () => Silence;
    private volatile SoundFile? file;
    private int listeners;

    static SoundBuffer() => new Thread(ReadAll) { IsBackground = true, Name = "sounds from the disk" }.Start();

    /// <param name="sound">Samples to convert to 16 bits.</param>
    /// <param name="end">Value of <see cref="End"/>, or null for the full length.</param>
    public SoundBuffer(Stereo sound, int? end = null)
    {
        (Frames, End) = (sound.Length, end ?? sound.Length);
        blocks = new short[(Frames + Block - 1) / Block][];
        asked = new bool[blocks.Length];
        for (int i = 0; i < blocks.Length; i++) blocks[i] = Cut(sound, i * Block, Math.Min(Block, Frames - i * Block));
    }

    /// <param name="file">File that contains the samples.</param>
    /// <param name="end">Value of <see cref="End"/>, or null for the full length.</param>
    /// <param name="make">Computes the sound again if the file can't be read.</param>
    public SoundBuffer(SoundFile file, int? end, Func<SoundBuffer> make)
    {
        (this.file, this.make, Frames, End) = (file, make, file.Frames, end ?? file.Frames);
        blocks = new short[file.Blocks][];
        asked = new bool[blocks.Length];
    }

    /// <summary>Total length in audio frames, including notes that ring out after <see cref="End"/>.</summary>
    public int Frames { get; }

    /// <summary>Audio frame at which a loop starts again or the next tune can begin. The last notes may ring out beyond it.</summary>
    public int End { get; }

    /// <summary>The blocks of the sound. A block that isn't in memory is null.</summary>
    public IReadOnlyList<short[]?> Blocks => blocks;

    /// <summary>
    /// Requests a block and the next few from disk, because they will soon be played. Does nothing for blocks that are already loaded.
    /// </summary>
    public void Ask(int first)
    {
        if (file is null) return;
        bool isNew = false;
        for (int i = first; i < Math.Min(first + Ahead, blocks.Length); i++)
        {
            if (asked[i] || blocks[i] is not null) continue;
            asked[i] = isNew = true;
        }
        if (isNew) unread.Add(this);
    }

    /// <summary>
    /// Registers a voice that will play the sound from the start, and begins to load it. <see cref="RemoveListener"/> must be called once
    /// for each registered voice.
    /// </summary>
    public void AddListener()
    {
        Interlocked.Increment(ref listeners);
        Ask(0);
    }

    /// <summary>
    /// Unregisters a voice. When none is left, all blocks that can be read from disk again are freed. Call this on the mixing thread.
    /// </summary>
    public void RemoveListener()
    {
        if (Interlocked.Decrement(ref listeners) > 0) return;
        for (int i = 0; i < blocks.Length; i++) Forget(i);
    }

    /// <summary>
    /// Prepares playback from an audio frame: requests the next blocks and frees the previous one. Returns whether the samples are in
    /// memory yet. Call this on the mixing thread, for a registered voice.
    /// </summary>
    public bool Reach(int frame)
    {
        int block = frame / Block;
        if (block >= blocks.Length) return true;
        Ask(block);
        if (block > Always && listeners == 1) Forget(block - 1);
        return blocks[block] is not null && blocks[Math.Min(block + 1, blocks.Length - 1)] is not null;
    }

    /// <summary>
    /// Copies samples, starting at a frame for which <see cref="Reach"/> has returned true. After the end of the sound, the copy continues
    /// from the start or with silence.
    /// </summary>
    public void Read(int frame, Span<short> into, bool round)
    {
        int end = round ? End : Frames;
        while (into.Length > 0)
        {
            if (frame >= end)
            {
                if (!round) break;
                frame %= end;
            }
            int at = frame % Block;
            int count = Math.Min(Math.Min(Block - at, end - frame), into.Length / 2);
            if (blocks[frame / Block] is not { } block) break;
            block.AsSpan(2 * at, 2 * count).CopyTo(into);
            into = into[(2 * count)..];
            frame += count;
        }
        into.Clear();
    }

    /// <summary>Converts part of a sound to a 16-bit block.</summary>
    private static short[] Cut(Stereo sound, int from, int frames)
    {
        var block = new short[2 * frames];
        for (int i = 0; i < frames; i++)
        {
            block[2 * i] = (short)(sound.Left[from + i] * short.MaxValue);
            block[2 * i + 1] = (short)(sound.Right[from + i] * short.MaxValue);
        }
        return block;
    }

    private static void ReadAll()
    {
        foreach (var recording in unread.GetConsumingEnumerable()) recording.ReadRequested();
    }

    private void ReadRequested()
    {
        for (int i = 0; i < blocks.Length && file is { } source; i++)
        {
            if (!asked[i] || blocks[i] is not null) continue;
            var block = ArrayPool<short>.Shared.Rent(2 * Block);
            if (!source.Read(i, block))
            {
            // The file is damaged or missing. From now on, the sound stays in memory.
                file = null;
                Task.Run(() => make().blocks.CopyTo(blocks, 0));
                return;
            }

            Volatile.Write(ref blocks[i], block);
            asked[i] = false;
        }
    }

    private void Forget(int i)
    {
        if (file is null || blocks[i] is not { } block) return;

        // If the block has just been replaced because the sound was computed again, the new one stays.
        if (Interlocked.CompareExchange(ref blocks[i], null, block) == block)
            ArrayPool<short>.Shared.Return(block);
    }
}
