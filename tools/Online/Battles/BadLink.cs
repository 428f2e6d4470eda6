namespace Kelthorn.Tools.Online;

/// <summary>Simulates a bad connection that loses, repeats and delays messages, and occasionally breaks for several seconds.</summary>
/// <param name="job">The duel to play. Its seed and room determine which messages are affected, so a repeated duel has other problems.</param>
/// <param name="balancer">Relays the connection to the service, and can close it.</param>
internal sealed class BadLink(DuelJob job, Balancer balancer) : RelayedLink(Duelist.Connect(balancer.Address))
{
    /// <summary>Probability that a sent message is lost, repeated or delayed, or that the connection breaks.</summary>
    private const double LossChance = 0.02, RepeatChance = 0.02, DelayChance = 0.02, BreakChance = 0.002;

    /// <summary>
    /// Maximum time until a broken connection can be restored, in seconds. The service keeps a friend's place for ten seconds, and on a busy
    /// machine, a client needs some of them to return.
    /// </summary>
    private const double MaxOutage = 5;

    private readonly Random random = new(2 * (job.Seed + job.Room) + job.Player);

    /// <summary>Message held back until the next one has been sent, or null if there is none.</summary>
    private byte[]? delayedMessage;
    private bool isDisturbed;

    public BadLink(DuelJob job) : this(job, new Balancer(job.Service.Port)) { }

    /// <summary>Starts simulating connection problems. Until then, the link works normally.</summary>
    public void StartDisturbing() => isDisturbed = true;

    public override void Raise(byte code, byte[] data)
    {
        // A single random number decides what happens. A broken connection also loses the message.
        double fate = isDisturbed ? random.NextDouble() : 1;
        if ((fate -= BreakChance) < 0) balancer.CloseConnections(MaxOutage * random.NextDouble());
        if ((fate -= LossChance) < 0) return;

        if ((fate -= DelayChance) < 0 && delayedMessage is null)
        {
            delayedMessage = data;
            return;
        }

        base.Raise(code, data);
        if ((fate -= RepeatChance) < 0) base.Raise(code, data);

        if (delayedMessage is null) return;
        base.Raise(code, delayedMessage);
        delayedMessage = null;
    }

    public override async ValueTask DisposeAsync()
    {
        await base.DisposeAsync();
        balancer.Dispose();
    }
}
