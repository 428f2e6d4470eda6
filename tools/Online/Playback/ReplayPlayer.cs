using System.Buffers.Binary;
using System.Diagnostics;
using System.Security.Cryptography;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Simulated player who replays one side of a recorded duel in a loop, over a real connection. Like the real client, it numbers its
/// messages, resends lost ones and reconnects if necessary.
/// </summary>
internal sealed class ReplayPlayer : IAsyncDisposable
{
    /// <summary>Message type of a request to resend messages, stored in the first byte. Other messages start with 0.</summary>
    private const byte ResendRequest = 1;

    /// <summary>Length of the message header, in bytes. It contains the message type, sequence number and send time.</summary>
    private const int HeaderLength = 1 + 4 + 8;

    /// <summary>Maximum number of sent messages to keep for resending.</summary>
    private const int MaxKeptMessages = 400;

    /// <summary>Time between attempts to reconnect.</summary>
    private static readonly TimeSpan reconnectInterval = TimeSpan.FromMilliseconds(200);

    /// <summary>How long to wait for missing messages before requesting them again.</summary>
    private static readonly TimeSpan resendTimeout = TimeSpan.FromSeconds(1);

    private readonly DuelRecording.RecordedMessage[] recordedMessages;

    /// <summary>Duration of the recording.</summary>
    private readonly TimeSpan duration;

    private readonly string room;
    private readonly Latencies latencies;
    private readonly RealtimeClient link;

    /// <summary>The most recently sent messages, oldest first.</summary>
    private readonly Queue<byte[]> sentMessages = [];

    /// <summary>Position in the recording at which this player starts.</summary>
    private readonly TimeSpan offset;

    /// <summary>When the replay started, as a <see cref="Stopwatch"/> timestamp. 0 until both players are in the room.</summary>
    private long startTimestamp;

    /// <summary>When this player or the opponent disconnected, as a <see cref="Stopwatch"/> timestamp. 0 if both are connected.</summary>
    private long disconnectedSince;

    /// <summary>Timestamps of the most recent attempt to reconnect and the most recent request for missing messages.</summary>
    private long lastReconnect, lastResendRequest;

    /// <summary>Index of the next recorded message to send.</summary>
    private int nextIndex;

    /// <summary>How many times the end of the recording has been reached.</summary>
    private int completedRounds;

    /// <summary>Sequence numbers of the next message to send and the next message to receive.</summary>
    private uint nextNumber, expectedNumber;

    /// <summary>Whether the next expected message is missing and has already been requested again.</summary>
    private bool hasRequestedResend;

    /// <summary>Creates a simulated player and connects to the server. The replay starts when both players are in the room.</summary>
    /// <param name="recording">The recorded duel.</param>
    /// <param name="side">Which player of the recording to replay, 0 or 1.</param>
    /// <param name="room">Room number. Must be the same for both players of a duel.</param>
    /// <param name="service">Address of the server or load balancer to connect to.</param>
    /// <param name="latencies">Collects the latencies of all received messages.</param>
    public ReplayPlayer(DuelRecording recording, int side, string room, Uri service, Latencies latencies)
    {
        recordedMessages = [.. recording.Messages.Where(line => line.Side == side)];
        duration = recording.Duration;
        this.room = room;
        this.latencies = latencies;

        // Let each duel start at a different position, so that they don't all send their messages at the same time.
        offset = duration * (int.Parse(room) % 97 / 97.0);
        nextIndex = Array.FindIndex(recordedMessages, line => line.Time >= offset);
        if (nextIndex < 0)
        {
            nextIndex = 0;
            completedRounds = 1;
        }

        link = new(new FixedServiceFinder(service), RandomNumberGenerator.GetBytes(Limits.SecretBytes), TimeProvider.System);
        link.Connected += () => link.JoinOrCreate(room, new(KeepPlayerMs: 10_000, KeepEmptyMs: 20_000, null));
        link.JoinFailed += error => Fail($"can't return to its room: {error}");
        link.Joined += RequestResend;
        link.PlayerEntered += _ => RequestResend();
        link.EventReceived += (_, data) => Receive(data);
        link.Connect(new("1.0", Room: room));
    }

    /// <summary>Whether the replay has started. It starts when both players are in the room.</summary>
    public bool IsPlaying => startTimestamp != 0;

    /// <summary>Why the replay failed, or null if it hasn't.</summary>
    public string? Failure { get; private set; }

    /// <summary>Longest time that the duel was interrupted because this player or the opponent was disconnected.</summary>
    public TimeSpan LongestPause { get; private set; }

    /// <summary>Number of messages sent.</summary>
    public uint SentCount => nextNumber;

    /// <summary>
    /// Number of messages received in sequence. Messages that arrive after a missing one are discarded and requested again.
    /// </summary>
    public uint ReceivedCount => expectedNumber;

    /// <summary>Whether both players are connected.</summary>
    private bool AreBothConnected => link.Room is { } it && it.Players.Length == Limits.PlayersInRoom && it.Players.All(static player => !player.IsAway);

    /// <summary>Handles received messages and sends those that are due. Call this about every millisecond.</summary>
    /// <param name="sendsMessages">Whether to send new messages. Lost messages are always sent again.</param>
    public void Update(bool sendsMessages)
    {
        link.Pump();
        long now = Stopwatch.GetTimestamp();

        if (AreBothConnected)
        {
            disconnectedSince = 0;
            if (startTimestamp == 0) startTimestamp = now;
        }
        else if (IsPlaying)
        {
            HandleDisconnection(now);
        }

        if (!IsPlaying)
        {
            if (link.State == LinkState.Offline) link.Connect(new("1.0", Room: room));
            return;
        }

        // Normally, the next message reveals that an earlier one is missing. Once no more are sent, request missing ones regularly instead.
        if (expectedNumber < nextNumber + MaxKeptMessages && !sendsMessages && Stopwatch.GetElapsedTime(lastResendRequest, now) > resendTimeout)
            RequestResend();
        while (sendsMessages
            && recordedMessages[nextIndex].Time - offset + completedRounds * duration <= Stopwatch.GetElapsedTime(startTimestamp, now))
            SendNext();
    }

    public ValueTask DisposeAsync() => link.DisposeAsync();

    /// <summary>
    /// Called while this player or the opponent is disconnected. Updates the interruption time and reconnects if this player is offline.
    /// </summary>
    private void HandleDisconnection(long now)
    {
        if (disconnectedSince == 0) disconnectedSince = now;
        var pause = Stopwatch.GetElapsedTime(disconnectedSince, now);
        if (pause > LongestPause) LongestPause = pause;
        if (pause.TotalSeconds > GlobalValues.NetworkWait) Fail("had no opponent for too long");

        if (link.State != LinkState.Offline || Stopwatch.GetElapsedTime(lastReconnect, now) < reconnectInterval) return;
        lastReconnect = now;
        link.Rejoin();
    }

    /// <summary>Sends a message of the same size as the next recorded one. Loops back to the start at the end of the recording.</summary>
    private void SendNext()
    {
        byte[] data = new byte[Math.Max(recordedMessages[nextIndex].Bytes, HeaderLength)];
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), nextNumber++);
        BinaryPrimitives.WriteInt64LittleEndian(data.AsSpan(5), Stopwatch.GetTimestamp());
        sentMessages.Enqueue(data);
        if (sentMessages.Count > MaxKeptMessages) sentMessages.Dequeue();
        link.Raise(NetworkControl.MessageEvent, data);

        nextIndex++;
        if (nextIndex < recordedMessages.Length) return;
        nextIndex = 0;
        completedRounds++;
    }

    private void Receive(byte[] data)
    {
        uint number = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(1));

        if (data[0] == ResendRequest)
        {
            foreach (byte[] message in sentMessages.Where(it => BinaryPrimitives.ReadUInt32LittleEndian(it.AsSpan(1)) >= number))
                link.Raise(NetworkControl.MessageEvent, message);
        }
        else if (number == expectedNumber)
        {
            expectedNumber++;
            hasRequestedResend = false;
            latencies.Add(Stopwatch.GetElapsedTime(BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(5))));
        }
        else if (number > expectedNumber && (!hasRequestedResend || Stopwatch.GetElapsedTime(lastResendRequest) > resendTimeout))
        {
            RequestResend();
        }
    }

    /// <summary>Asks the opponent to resend the first missing message and all later ones.</summary>
    private void RequestResend()
    {
        if (!IsPlaying) return;

        hasRequestedResend = true;
        lastResendRequest = Stopwatch.GetTimestamp();
        byte[] data = new byte[HeaderLength];
        data[0] = ResendRequest;
        BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(1), expectedNumber);
        link.Raise(NetworkControl.MessageEvent, data);
    }

    private void Fail(string reason) => Failure ??= $"{room} {reason}";
}
