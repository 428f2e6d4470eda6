using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Multiplayer;

/// <summary>Chat rate limit. Temporarily blocks a sender after too many messages within a short time.</summary>
public sealed class ChatLimit
{
    private readonly Queue<float> messageTimes = [];

    /// <summary>When the most recent block began, in seconds of game time.</summary>
    private float blockStart = float.NegativeInfinity;

    public bool IsBlocked => BlockProgress < 1;

    /// <summary>Progress of the current block, from 0 at the start to 1 when the sender can write again.</summary>
    public float BlockProgress => Period > 0 ? Math.Min(1, (Time.Now - blockStart) / Period) : 1;

    private static ChatSettings Settings => SettingsProvider.GetChatSettings();

    /// <summary>Duration of a block, in seconds. Messages are counted over the same period.</summary>
    private static float Period => Settings.SpamTimeDuration;

    /// <summary>Counts a message that has just been sent, and blocks the sender if there have been too many.</summary>
    public void CountMessage()
    {
        while (messageTimes.TryPeek(out float time) && time + Period < Time.Now) messageTimes.Dequeue();
        messageTimes.Enqueue(Time.Now);
        if (messageTimes.Count >= Settings.MaxSpamMessages) blockStart = Time.Now;
    }

    public void Reset()
    {
        messageTimes.Clear();
        blockStart = float.NegativeInfinity;
    }
}
