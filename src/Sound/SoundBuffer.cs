using System.Buffers;
using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// A finished sound: 16 bit, left and right in turn, 48,000 frames a second. Of one that lies on the disk only what is about to be heard is in memory.
/// Should its file go away or be damaged, it is made anew and stays in memory.
/// </summary>
internal sealed class SoundBuffer
{
    /// <summary>Frames that come into memory together, a third of a second.</summary>
    public const int Block = 1 << 14;

    /// <summary>Blocks that are read before they are due: disks can be slow.</summary>
    public const int Ahead = 6;

    public static readonly SoundBuffer Silence = new(new Stereo());

    private const int Always = 2;                           // at the beginning, which stay as long as somebody listens: a loop comes back to them

    private static readonly BlockingCollection<SoundBuffer> unread = [];

    private readonly short[]?[] blocks;                     // filled by the reader, emptied by the mixer's thread
    private readonly bool[] asked;
    private readonly Func<SoundBuffer> make = () => Silence;
    private volatile SoundFile? file;
    private int listeners;

    static SoundBuffer() => new Thread(ReadAll) { IsBackground = true, Name = "sounds from the disk" }.Start();

    public SoundBuffer(Stereo sound, int? end = null)
    {
        (Frames, End) = (sound.Length, end ?? sound.Length);
        blocks = new short[(Frames + Block - 1) / Block][];
        asked = new bool[blocks.Length];
        for (int i = 0; i < blocks.Length; i++) blocks[i] = Cut(sound, i * Block, Math.Min(Block, Frames - i * Block));
    }

    /// <param name="file">Where it lies.</param>
    /// <param name="end">As for one that was made.</param>
    /// <param name="make">Makes it anew.</param>
    public SoundBuffer(SoundFile file, int? end, Func<SoundBuffer> make)
    {
        (this.file, this.make, Frames, End) = (file, make, file.Frames, end ?? file.Frames);
        blocks = new short[file.Blocks][];
        asked = new bool[blocks.Length];
    }

    public int Frames { get; }

    /// <summary>Frame at which the next piece of music may begin; what rings on after it overlaps.</summary>
    public int End { get; }

    /// <summary>All of it, as long as it is in memory.</summary>
    public IReadOnlyList<short[]?> Blocks => blocks;

    /// <summary>What follows a block will soon be heard.</summary>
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

    /// <summary>Somebody is going to hear it from the beginning. Each one who is added is also removed.</summary>
    public void AddListener()
    {
        Interlocked.Increment(ref listeners);
        Ask(0);
    }

    /// <summary>On the mixer's thread.</summary>
    public void RemoveListener()
    {
        if (Interlocked.Decrement(ref listeners) > 0) return;
        for (int i = 0; i < blocks.Length; i++) Forget(i);
    }

    /// <summary>Whether the next moment is in memory; if not, it soon will be. On the mixer's thread, by whoever listens.</summary>
    public bool Reach(int frame)
    {
        int block = frame / Block;
        if (block >= blocks.Length) return true;
        Ask(block);
        if (block > Always && listeners == 1) Forget(block - 1);
        return blocks[block] is not null && blocks[Math.Min(block + 1, blocks.Length - 1)] is not null;
    }

    /// <summary>Copies what follows a frame that was reached. At the end it goes round, or is silent.</summary>
    public void Read(int frame, Span<short> into, bool round)
    {
        for (int end = round ? End : Frames; into.Length > 0;)
        {
            if (frame >= end)
            {
                if (!round) break;
                frame %= end;
            }
            int at = frame % Block, count = Math.Min(Math.Min(Block - at, end - frame), into.Length / 2);
            if (blocks[frame / Block] is not { } block) break;
            block.AsSpan(2 * at, 2 * count).CopyTo(into);
            into = into[(2 * count)..];
            frame += count;
        }
        into.Clear();
    }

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
        if (Interlocked.CompareExchange(ref blocks[i], null, block) == block) ArrayPool<short>.Shared.Return(block);       // unless it was just made anew
    }
}
