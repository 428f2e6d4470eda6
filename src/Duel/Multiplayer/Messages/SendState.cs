namespace Kelthorn.Multiplayer;

/// <summary>What was sent in this room. Both games count from 0.</summary>
public sealed class SendState
{
    /// <summary>The other player's game asks once a second.</summary>
    private static readonly TimeSpan resendInterval = TimeSpan.FromSeconds(0.5);

    private uint lastRequested;
    private long? lastResend;

    /// <summary>As they were sent, the oldest first.</summary>
    public List<Message> Pending { get; } = [];

    public uint NextNumber { get; set; }

    public void OnReconnected() => lastResend = null;

    /// <summary>Whether the messages from a number on are sent again: else a changed game could ask for all of them again and again.</summary>
    public bool MayResend(uint from)
    {
        var clock = NetworkControlFactory.Clock;
        if (lastResend is { } last && from <= lastRequested && clock.GetElapsedTime(last) < resendInterval) return false;
        (lastRequested, lastResend) = (Math.Max(from, lastRequested), clock.GetTimestamp());
        return true;
    }
}
