namespace Kelthorn.Multiplayer;

/// <summary>
/// Keeps track of the messages sent in the current room and their sequence numbers. Each client numbers its own messages from 0.
/// </summary>
public sealed class SendState
{
    /// <summary>Minimum time between two resends of the same messages. An unmodified client only requests them once per second.</summary>
    private static readonly TimeSpan resendInterval = TimeSpan.FromSeconds(0.5);

    private uint highestRequested;
    private long? lastResend;

    /// <summary>Sent messages that may have to be sent again, oldest first.</summary>
    public List<Message> Pending { get; } = [];

    public uint NextNumber { get; set; }

    /// <summary>Called when either player has reconnected. The next resend is then allowed immediately.</summary>
    public void OnReconnected() => lastResend = null;

    /// <summary>
    /// Returns whether all messages from the given sequence number on may be resent now. If so, records the time of this resend. Without
    /// this rate limit, a modified client could request them over and over.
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
