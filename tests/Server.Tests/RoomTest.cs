using Microsoft.Extensions.Hosting;
using Newtonsoft.Json;
using Orleans.Serialization;

namespace Kelthorn.Server.Tests;

public sealed class RoomTest
{
    /// <summary>When a server dies, the next one reads its rooms from the Redis.</summary>
    [TestCase(1)]
    [TestCase(2)]
    public void ARoomIsStoredAsItIs(int players)
    {
        var builder = Host.CreateEmptyApplicationBuilder(new());
        builder.UseOrleans(static silo => silo.UseLocalhostClustering());
        using var host = builder.Build();
        var settings = OrleansJsonSerializerSettings.GetDefaultSerializerSettings(host.Services);
        var room = Room.Create("12345678", Player.AnyRoom);
        for (int i = 0; i < players; i++) room.Join($"{i}", new($"{i}", null!), onlyBack: false);

        var read = JsonConvert.DeserializeObject<Room>(JsonConvert.SerializeObject(room, settings), settings)!;
        Assert.That((read.IsOpen, read.IsVisible, read.KeepEmptyMs, read.Seats.Count), Is.EqualTo((players == 1, players == 1, 0, players)));
    }
}
