using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Newtonsoft.Json;
using Orleans.Serialization;

namespace Kelthorn.Server.Tests;

public sealed class RoomTest
{
    /// <summary>When a server dies, another one restores its rooms from Redis.</summary>
    [TestCase(1)]
    [TestCase(2)]
    public void ARoomSurvivesSerialization(int players)
    {
        var builder = Host.CreateEmptyApplicationBuilder(new());
        builder.UseOrleans(static silo => silo.UseLocalhostClustering());
        using var host = builder.Build();
        var settings = OrleansJsonSerializerSettings.GetDefaultSerializerSettings(host.Services);
        var room = Room.Create("12345678", Player.AnyRoom);
        for (int i = 0; i < players; i++) room.Join($"{i}", new($"{i}", null!), onlyReturn: false);

        var read = JsonConvert.DeserializeObject<Room>(JsonConvert.SerializeObject(room, settings), settings)!;
        Assert.That((read.IsOpen, read.IsVisible, read.KeepEmptyMs, read.Seats.Count), Is.EqualTo((players == 1, players == 1, 0, players)));
    }

    /// <summary>The first player's server is busy and responds late.</summary>
    /// <param name="wait">How long the first player has been waiting when the second one joins, in seconds.</param>
    [TestCase(0)]
    [TestCase(3.5)]
    public async Task APlayerWhoseServerRespondsLateIsConsideredPresentAgain(double wait)
    {
        var builder = Host.CreateEmptyApplicationBuilder(new());
        builder.Services.AddSingleton<PlayerConnections>().AddSingleton(TimeProvider.System);
        builder.UseOrleans(Cluster.StandAlone);
        using var host = builder.Build();
        await host.StartAsync();
        var grains = host.Services.GetRequiredService<IGrainFactory>();
        var room = grains.GetGrain<IRoomGrain>("1.0/12345678");
        SlowConnection busy = new(), other = new();
        other.Response.SetResult();

        await room.Join("a", new("a", grains.CreateObjectReference<IPlayerGate>(busy)), Player.AnyRoom);
        await Task.Delay(TimeSpan.FromSeconds(wait));
        var reportedRoom = (await room.Join("b", new("b", grains.CreateObjectReference<IPlayerGate>(other)), Player.AnyRoom)).Answer.Room!;
        Assert.That(reportedRoom.Players.Select(static it => it.IsAway), Is.EqualTo([true, false]));

        busy.Response.SetResult();
        Assert.That(await Task.WhenAny(other.AreBothPresent.Task, Task.Delay(TimeSpan.FromSeconds(20))), Is.EqualTo(other.AreBothPresent.Task));
    }

    /// <summary>
    /// If a server stops, its rooms are only loaded on another one when somebody calls them. A player may wait for a friend much longer than
    /// Redis keeps such a room.
    /// </summary>
    [Test]
    public async Task AWaitingPlayersRoomIsCalledRegularly()
    {
        var room = new CalledRoom();
        var player = new PlayerConnection(new SilentClient(), "a", "1.0", new FastClock());
        player.Enter(room, new(new(JoinError.None, Room.Create("12345678", Player.AnyRoom).View), null));
        using var connectionEnd = new CancellationTokenSource();
        var keepAlives = player.SendKeepAlives(connectionEnd.Token);
        Assert.That(await Task.WhenAny(room.Call.Task, Task.Delay(TimeSpan.FromSeconds(20))), Is.EqualTo(room.Call.Task));
        await connectionEnd.CancelAsync();
        await keepAlives;
    }

    /// <summary>Connection to a player on another server. Only responds once the test completes <see cref="Response"/>.</summary>
    private sealed class SlowConnection : IPlayerGate
    {
        public TaskCompletionSource Response { get; } = new();

        /// <summary>Completes when both players are in the room.</summary>
        public TaskCompletionSource AreBothPresent { get; } = new();

        public Task RoomChanged(RoomView room, PlayerLink? other)
        {
            if (other is not null && room.Players.All(static it => !it.IsAway)) AreBothPresent.TrySetResult();
            return Response.Task;
        }

        public Task Event(byte code, byte[] data) => Response.Task;

        public Task Answer() => Response.Task;
    }

    private sealed class CalledRoom : IRoomGrain
    {
        /// <summary>Completes when the player's server calls the room.</summary>
        public TaskCompletionSource Call { get; } = new();

        public Task Hear(PlayerLink link)
        {
            Call.TrySetResult();
            return Task.CompletedTask;
        }

        public Task<Joining> Join(string user, PlayerLink link, RoomPlan plan) => throw new NotSupportedException();

        public Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory) => throw new NotSupportedException();

        public Task Leave(PlayerLink link, bool mayReturn) => throw new NotSupportedException();

        public Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs) => throw new NotSupportedException();
    }

    /// <summary>A client that ignores all messages.</summary>
    private sealed class SilentClient : ISingleClientProxy
    {
        public Task SendCoreAsync(string method, object?[] args, CancellationToken cancellationToken = default) => Task.CompletedTask;

        public Task<T> InvokeCoreAsync<T>(string method, object?[] args, CancellationToken cancellationToken) => throw new NotSupportedException();
    }

    /// <summary>A clock on which a minute passes every second.</summary>
    private sealed class FastClock : TimeProvider
    {
        public override long GetTimestamp() => base.GetTimestamp() * 60;
    }
}
