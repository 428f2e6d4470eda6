using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Multiplayer;

/// <summary>Blocks a sender for a while after too many chat messages within a short time.</summary>
public sealed class ChatLimit
{
    private readonly Queue<float> times = [];

    /// <summary>When the last block began, in seconds of game time.</summary>
    private float silentFrom = float.NegativeInfinity;

    public bool IsSilent => Part < 1;

    /// <summary>Progress of the current block, from 0 at the start to 1 when the sender can write again.</summary>
    public float Part => Span > 0 ? Math.Min(1, (Time.Now - silentFrom) / Span) : 1;

    private static ChatSettings Settings => SettingsProvider.GetChatSettings();

    /// <summary>Duration of a block, in seconds. Messages are counted over the same period.</summary>
    private static float Span => Settings.SpamTimeDuration;

    /// <summary>Counts a message that has just been sent, and blocks the sender if there have been too many.</summary>
    public void Count()
    {
        while (times.TryPeek(out float time) && time + Span < Time.Now) times.Dequeue();
        times.Enqueue(Time.Now);
        if (times.Count >= Settings.MaxSpamMessages) silentFrom = Time.Now;
    }

    public void Forget()
    {
        times.Clear();
        silentFrom = float.NegativeInfinity;
    }
}
