namespace Kelthorn.Multiplayer;

/// <summary>Keeps track of the messages sent in the current room and their numbers. Both clients start at 0.</summary>
public sealed class SendState
{
    /// <summary>Minimum time between two resends of the same messages. A normal game only requests them once per second.</summary>
    private static readonly TimeSpan resendInterval = TimeSpan.FromSeconds(0.5);

    private uint highestRequested;
    private long? lastResend;

    /// <summary>Sent messages that may have to be sent again, oldest first.</summary>
    public List<Message> Pending { get; } = [];

    public uint NextNumber { get; set; }

    /// <summary>Allows the next resend immediately.</summary>
    public void OnReconnected() => lastResend = null;

    /// <summary>
    /// Returns whether messages may be resent now, starting with the given number. If so, records the time of this resend. Without this
    /// limit, a modified game could request all messages over and over.
    /// </summary>
    public bool MayResend(uint from)
    {
        var clock = NetworkControlFactory.Clock;
        if (lastResend is { } last && from <= highestRequested && clock.GetElapsedTime(last) < resendInterval)
            return false;

        highestRequested = Math.Max(from, highestRequested);
        lastResend = clock.GetTimestamp();
        return true;
    }
}
