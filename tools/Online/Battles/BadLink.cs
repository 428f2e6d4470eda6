namespace Kelthorn.Tools.Online;

/// <summary>A link on which messages are lost, come twice or too late, and which tears now and then.</summary>
internal sealed class BadLink(BattleJob job, Balancer wire) : RelayedLink(Duelist.Connect(wire.Address))
{
    private const double Lost = 0.02, Doubled = 0.02, Late = 0.02, Torn = 0.002;

    private readonly Random random = new(2 * job.Seed + job.Player);
    private byte[]? held;
    private bool isBad;

    public BadLink(BattleJob job) : this(job, new Balancer(job.Service.Port)) { }

    /// <summary>Until now it was a good one.</summary>
    public void Begin() => isBad = true;

    public override void Raise(byte code, byte[] data)
    {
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
