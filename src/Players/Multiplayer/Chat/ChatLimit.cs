using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Multiplayer;

/// <summary>Whoever says too much within a short time has to be silent for as long.</summary>
public sealed class ChatLimit
{
    private readonly Queue<float> times = [];
    private float silentFrom = float.NegativeInfinity;

    public bool IsSilent => Part < 1;

    /// <summary>How much of the silence is over, from 0 to 1.</summary>
    public float Part => Span > 0 ? Math.Min(1, (Time.Now - silentFrom) / Span) : 1;

    private static ChatSettings Settings => SettingsProvider.GetChatSettings();

    private static float Span => Settings.SpamTimeDuration;

    /// <summary>He says something.</summary>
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
