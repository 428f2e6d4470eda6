namespace Kelthorn.Multiplayer;

/// <summary>What was sent in this room. Both games count from 0.</summary>
public sealed class SendState
{
    /// <summary>The other player's game asks once a second.</summary>
    public static readonly TimeSpan ResendInterval = TimeSpan.FromSeconds(0.5);

    /// <summary>As they were sent, the oldest first.</summary>
    public List<Message> Pending { get; } = [];

    public uint NextNumber { get; set; }

    /// <summary>On <see cref="NetworkControlFactory.Clock"/>.</summary>
    public long? LastResend { get; set; }
}
