using Kelthorn.Multiplayer;

namespace Kelthorn.Desktop.Tests;

public sealed class LanHostTest
{
    /// <summary>Runs the LAN server with the libraries that ship with the desktop game.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public async Task AnotherGameCanConnectAndCreateARoom(bool isOpenToNetwork)
    {
        await using var service = await LanHost.Start(isOpenToNetwork);
        var finder = new FixedServiceFinder(new($"http://127.0.0.1:{service.Port}"));
        await using var link = new RealtimeClient(finder, new byte[Protocol.Limits.SecretBytes], TimeProvider.System);
        Assert.That(() => { link.Connect(new("1.0")); link.Pump(); return link.State; }, Is.EqualTo(LinkState.Ready).After(60_000, 10));
        link.JoinOrCreate("12345678", new(0, 0, null));
        Assert.That(() => { link.Pump(); return link.State; }, Is.EqualTo(LinkState.InRoom).After(60_000, 10));
    }
}
