namespace Kelthorn.Tools.Online;

/// <summary>Simulates a bad connection, which loses, repeats and delays messages, and sometimes breaks.</summary>
/// <param name="job">The duel. Its seed decides what happens to the messages.</param>
/// <param name="wire">Forwards the connection to the service, and can break it.</param>
internal sealed class BadLink(BattleJob job, Balancer wire) : RelayedLink(Duelist.Connect(wire.Address))
{
    /// <summary>Chances that a message is lost, repeated or delayed, or that the connection breaks when a message is sent.</summary>
    private const double Lost = 0.02, Doubled = 0.02, Late = 0.02, Torn = 0.002;

    private readonly Random random = new(2 * job.Seed + job.Player);

    /// <summary>A delayed message, which is sent after the next one. Null if there is none.</summary>
    private byte[]? held;
    private bool isBad;

    public BadLink(BattleJob job) : this(job, new Balancer(job.Service.Port)) { }

    /// <summary>Starts to disturb the connection. Until then, it works normally.</summary>
    public void Begin() => isBad = true;

    public override void Raise(byte code, byte[] data)
    {
        // A single random number decides what happens. A broken connection also loses the message.
        double fate = isBad ? random.NextDouble() : 1;
        if ((fate -= Torn) < 0) wire.Tear();
        if ((fate -= Lost) < 0) return;

        if ((fate -= Late) < 0 && held is null)
        {
            held = data;
            return;
        }

        base.Raise(code, data);
        if ((fate -= Doubled) < 0) base.Raise(code, data);

        if (held is null) return;
        base.Raise(code, held);
        held = null;
    }

    public override async ValueTask DisposeAsync()
    {
        await base.DisposeAsync();
        wire.Dispose();
    }
}
