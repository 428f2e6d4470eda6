using System.Buffers.Binary;
using System.Diagnostics;
using System.Security.Cryptography;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Says what one of the games has said in the recorded duel, over and over, through a real link. Like a game it numbers its messages, sends again what is missing and
/// returns when it has lost its link.
/// </summary>
internal sealed class PlayedPlayer : IAsyncDisposable
{
    /// <summary>The first byte of a question for what is missing; that of a message is 0.</summary>
    private const byte Ask = 1;

    /// <summary>Kind, number and the time of sending.</summary>
    private const int HeadLength = 1 + 4 + 8;

    /// <summary>So many messages are kept for the other player.</summary>
    private const int MaxKeptMessages = 400;

    private static readonly TimeSpan retry = TimeSpan.FromMilliseconds(200), patience = TimeSpan.FromSeconds(1);

    private readonly Recording.Line[] lines;
    private readonly TimeSpan length;
    private readonly string room;
    private readonly Latencies latencies;
    private readonly RealtimeClient link;
    private readonly Queue<byte[]> sent = [];
    private readonly TimeSpan offset;
    private long begun, aloneSince, lastTry, lastAsk;
    private int next, rounds;
    private uint nextNumber, expected;
    private bool isTold;

    /// <param name="room">In which the other side of the same duel is.</param>
    public PlayedPlayer(Recording recording, int side, string room, Uri service, Latencies latencies)
    {
        lines = [.. recording.Lines.Where(line => line.Side == side)];
        (length, this.room, this.latencies) = (recording.Length, room, latencies);
        // Not all duels begin at the same moment.
        offset = length * (int.Parse(room) % 97 / 97.0);
        next = Array.FindIndex(lines, line => line.Time >= offset);
        if (next < 0) (next, rounds) = (0, 1);
        link = new(new FixedServiceFinder(service), RandomNumberGenerator.GetBytes(Limits.SecretBytes), TimeProvider.System);
        link.Connected += () => link.JoinOrCreate(room, new(KeepPlayerMs: 10_000, KeepEmptyMs: 20_000, null));
        link.JoinFailed += error => End($"can't return to its room: {error}");
        link.Joined += AskAgain;
        link.PlayerEntered += _ => AskAgain();
        link.EventReceived += (_, data) => Receive(data);
        link.Connect(new("1.0", Room: room));
    }

    /// <summary>Both have met.</summary>
    public bool IsPlaying => begun != 0;

    /// <summary>Why the duel couldn't go on.</summary>
    public string? Failure { get; private set; }

    /// <summary>The longest time in which one of the two was missing.</summary>
    public TimeSpan LongestPause { get; private set; }

    public uint Sent => nextNumber;

    public uint Received => expected;

    private bool IsTogether => link.Room is { } it && it.Players.Length == Limits.PlayersInRoom && it.Players.All(static player => !player.IsAway);

    /// <param name="speaks">Else it only listens and sends again.</param>
    public void Step(bool speaks)
    {
        link.Pump();
        long now = Stopwatch.GetTimestamp();
        if (IsTogether) (aloneSince, begun) = (0, begun == 0 ? now : begun);
        else if (IsPlaying) Wait(now);
        if (!IsPlaying)
        {
            if (link.State == LinkState.Offline) link.Connect(new("1.0", Room: room));
            return;
        }
        if (expected < nextNumber + MaxKeptMessages && !speaks && Stopwatch.GetElapsedTime(lastAsk, now) > patience) AskAgain();
        while (speaks && lines[next].Time - offset + rounds * length <= Stopwatch.GetElapsedTime(begun, now)) Say();
    }

    public ValueTask DisposeAsync() => link.DisposeAsync();

    private void Wait(long now)
    {
        if (aloneSince == 0) aloneSince = now;
        var pause = Stopwatch.GetElapsedTime(aloneSince, now);
        if (pause > LongestPause) LongestPause = pause;
        if (pause.TotalSeconds > GlobalValues.NetworkWait) End("was alone for too long");
        if (link.State != LinkState.Offline || Stopwatch.GetElapsedTime(lastTry, now) < retry) return;
        lastTry = now;
        link.Rejoin();
    }

    private void Say()
    {
        byte[] data = new byte[Math.Max(lines[next].Bytes, HeadLength)];
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), nextNumber++);
        BinaryPrimitives.WriteInt64LittleEndian(data.AsSpan(5), Stopwatch.GetTimestamp());
        sent.Enqueue(data);
        if (sent.Count > MaxKeptMessages) sent.Dequeue();
        link.Raise(NetworkControl.MessageEvent, data);
        if (++next < lines.Length) return;
        (next, rounds) = (0, rounds + 1);
    }

    private void Receive(byte[] data)
    {
        uint number = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(1));
        if (data[0] == Ask)
        {
            foreach (byte[] message in sent.Where(it => BinaryPrimitives.ReadUInt32LittleEndian(it.AsSpan(1)) >= number)) link.Raise(NetworkControl.MessageEvent, message);
        }
        else if (number == expected)
        {
            (expected, isTold) = (expected + 1, false);
            latencies.Add(Stopwatch.GetElapsedTime(BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(5))));
        }
        else if (number > expected && (!isTold || Stopwatch.GetElapsedTime(lastAsk) > patience)) AskAgain();
    }

    private void AskAgain()
    {
        if (!IsPlaying) return;
        (isTold, lastAsk) = (true, Stopwatch.GetTimestamp());
        byte[] data = new byte[HeadLength];
        data[0] = Ask;
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), expected);
        link.Raise(NetworkControl.MessageEvent, data);
    }

    private void End(string why) => Failure ??= $"{room} {why}";
}
