using System.Buffers.Binary;
using System.Diagnostics;
using System.Security.Cryptography;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Replays one player's part of the recorded duel again and again, over a real connection. Like a real game, it numbers its messages,
/// resends lost ones and reconnects if necessary.
/// </summary>
internal sealed class PlayedPlayer : IAsyncDisposable
{
    /// <summary>First byte of a request to resend messages. Other messages start with 0.</summary>
    private const byte Ask = 1;

    /// <summary>Length of the header of each message, in bytes. It contains the type, the number and the time of sending.</summary>
    private const int HeadLength = 1 + 4 + 8;

    /// <summary>Number of sent messages that are kept in case they have to be sent again.</summary>
    private const int MaxKeptMessages = 400;

    /// <summary>Time between two attempts to reconnect.</summary>
    private static readonly TimeSpan retry = TimeSpan.FromMilliseconds(200);

    /// <summary>How long to wait for missing messages before they are requested again.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    private readonly Recording.Line[] lines;

    /// <summary>Duration of the recording.</summary>
    private readonly TimeSpan length;

    private readonly string room;
    private readonly Latencies latencies;
    private readonly RealtimeClient link;

    /// <summary>The most recently sent messages, oldest first.</summary>
    private readonly Queue<byte[]> sent = [];

    /// <summary>Position in the recording at which this player starts.</summary>
    private readonly TimeSpan offset;

    /// <summary>When both players first met, as a timestamp. 0 if they haven't met yet.</summary>
    private long begun;

    /// <summary>When one of the players lost the connection, as a timestamp. 0 if both are connected.</summary>
    private long aloneSince;

    /// <summary>Timestamps of the last attempt to reconnect and of the last request for missing messages.</summary>
    private long lastTry, lastAsk;

    /// <summary>Index of the next recorded message to send.</summary>
    private int next;

    /// <summary>How many times the end of the recording has been reached.</summary>
    private int rounds;

    /// <summary>Number of the next message to send, and of the next message to receive.</summary>
    private uint nextNumber, expected;

    /// <summary>Whether the next message is missing and has already been requested.</summary>
    private bool isTold;

    /// <summary>Connects to the service. The replay starts when both players are in the room.</summary>
    /// <param name="recording">The recorded duel.</param>
    /// <param name="side">Which player of the recording to replay, 0 or 1.</param>
    /// <param name="room">Room number. Must be the same for both players of a duel.</param>
    /// <param name="service">Address of the service.</param>
    /// <param name="latencies">Collects the latencies of all received messages.</param>
    public PlayedPlayer(Recording recording, int side, string room, Uri service, Latencies latencies)
    {
        lines = [.. recording.Lines.Where(line => line.Side == side)];
        length = recording.Length;
        this.room = room;
        this.latencies = latencies;

        // Let each duel start at a different position, so that they don't all send their messages at the same time.
        offset = length * (int.Parse(room) % 97 / 97.0);
        next = Array.FindIndex(lines, line => line.Time >= offset);
        if (next < 0)
        {
            next = 0;
            rounds = 1;
        }

        link = new(new FixedServiceFinder(service), RandomNumberGenerator.GetBytes(Limits.SecretBytes), TimeProvider.System);
        link.Connected += () => link.JoinOrCreate(room, new(KeepPlayerMs: 10_000, KeepEmptyMs: 20_000, null));
        link.JoinFailed += error => End($"can't return to its room: {error}");
        link.Joined += AskAgain;
        link.PlayerEntered += _ => AskAgain();
        link.EventReceived += (_, data) => Receive(data);
        link.Connect(new("1.0", Room: room));
    }

    /// <summary>Whether both players have met, so that the replay has started.</summary>
    public bool IsPlaying => begun != 0;

    /// <summary>Reason why the replay has failed, or null.</summary>
    public string? Failure { get; private set; }

    /// <summary>Longest time during which one of the two players was disconnected.</summary>
    public TimeSpan LongestPause { get; private set; }

    /// <summary>Number of messages sent.</summary>
    public uint Sent => nextNumber;

    /// <summary>Number of messages received, without any after a missing one.</summary>
    public uint Received => expected;

    /// <summary>Whether both players are connected.</summary>
    private bool IsTogether => link.Room is { } it && it.Players.Length == Limits.PlayersInRoom && it.Players.All(static player => !player.IsAway);

    /// <summary>Handles received messages and sends those that are due. Call this about every millisecond.</summary>
    /// <param name="speaks">Whether to send new messages. Lost messages are always sent again.</param>
    public void Step(bool speaks)
    {
        link.Pump();
        long now = Stopwatch.GetTimestamp();

        if (IsTogether)
        {
            aloneSince = 0;
            if (begun == 0) begun = now;
        }
        else if (IsPlaying)
        {
            Wait(now);
        }

        if (!IsPlaying)
        {
            if (link.State == LinkState.Offline) link.Connect(new("1.0", Room: room));
            return;
        }

        // Usually, the next message reveals that an earlier one is missing. When no more are sent, ask regularly instead.
        if (expected < nextNumber + MaxKeptMessages && !speaks && Stopwatch.GetElapsedTime(lastAsk, now) > patience) AskAgain();
        while (speaks && lines[next].Time - offset + rounds * length <= Stopwatch.GetElapsedTime(begun, now)) Say();
    }

    public ValueTask DisposeAsync() => link.DisposeAsync();

    /// <summary>Called while one of the players is disconnected. Reconnects if it is this one.</summary>
    private void Wait(long now)
    {
        if (aloneSince == 0) aloneSince = now;
        var pause = Stopwatch.GetElapsedTime(aloneSince, now);
        if (pause > LongestPause) LongestPause = pause;
        if (pause.TotalSeconds > GlobalValues.NetworkWait) End("had no opponent for too long");

        if (link.State != LinkState.Offline || Stopwatch.GetElapsedTime(lastTry, now) < retry) return;
        lastTry = now;
        link.Rejoin();
    }

    /// <summary>Sends the next recorded message. Starts again from the beginning after the last one.</summary>
    private void Say()
    {
        byte[] data = new byte[Math.Max(lines[next].Bytes, HeadLength)];
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), nextNumber++);
        BinaryPrimitives.WriteInt64LittleEndian(data.AsSpan(5), Stopwatch.GetTimestamp());
        sent.Enqueue(data);
        if (sent.Count > MaxKeptMessages) sent.Dequeue();
        link.Raise(NetworkControl.MessageEvent, data);

        next++;
        if (next < lines.Length) return;
        next = 0;
        rounds++;
    }

    private void Receive(byte[] data)
    {
        uint number = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(1));
        if (data[0] == Ask)
        {
            foreach (byte[] message in sent.Where(it => BinaryPrimitives.ReadUInt32LittleEndian(it.AsSpan(1)) >= number))
                link.Raise(NetworkControl.MessageEvent, message);
        }
        else if (number == expected)
        {
            expected++;
            isTold = false;
            latencies.Add(Stopwatch.GetElapsedTime(BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(5))));
        }
        else if (number > expected && (!isTold || Stopwatch.GetElapsedTime(lastAsk) > patience))
        {
            AskAgain();
        }
    }

    /// <summary>Requests all messages since the first missing one.</summary>
    private void AskAgain()
    {
        if (!IsPlaying) return;

        isTold = true;
        lastAsk = Stopwatch.GetTimestamp();
        byte[] data = new byte[HeadLength];
        data[0] = Ask;
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), expected);
        link.Raise(NetworkControl.MessageEvent, data);
    }

    private void End(string why) => Failure ??= $"{room} {why}";
}
