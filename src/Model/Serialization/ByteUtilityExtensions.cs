using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Serialization;

/// <summary>
/// Converts records to bytes and back, for saves and network messages. Three frequently sent types have a fixed binary layout. All other
/// types must be listed in <see cref="Payloads"/> or <see cref="SavedRecords"/>.
/// </summary>
public static class ByteUtilityExtensions
{
    /// <summary>How long <see cref="FromBytesAsync"/> waits for a record, in seconds of game time.</summary>
    private const float ReadTimeout = 10;

    public static byte[] ToBytes<T>(this T value) where T : notnull => value switch
    {
        Message message => NetworkPayloadSerializer.ToBytes(message),
        TimeredData data => NetworkPayloadSerializer.ToBytes(data),
        ArcherPullAimData data => NetworkPayloadSerializer.ToBytes(data),
        _ => RecordSerializer.Write(value),
    };

    /// <summary>Deserialises a record.</summary>
    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static T FromBytes<T>(this byte[] bytes) where T : notnull
    {
        if (typeof(T) == typeof(Message))
            return (T)(object)NetworkPayloadSerializer.MessageFromBytes(bytes);
        if (typeof(T) == typeof(TimeredData))
            return (T)(object)NetworkPayloadSerializer.TimeredDataFromBytes(bytes);
        if (typeof(T) == typeof(ArcherPullAimData))
            return (T)(object)NetworkPayloadSerializer.ArcherPullAimDataFromBytes(bytes);
        return RecordSerializer.Read<T>(bytes);
    }

    /// <summary>
    /// Warms up the serialiser for network messages, so the first ones don't cause a delay in a battle. Call this on a worker thread.
    /// </summary>
    public static void PreparePayloads() => RecordSerializer.PreparePayloads();

    /// <summary>
    /// Coroutine that reads a saved record on a worker thread, without freezing the game. Start it on an object that outlives the read.
    /// </summary>
    /// <param name="bytes">The saved record.</param>
    /// <param name="onDone">
    /// Called once, on the main thread. The record is null unless the status is <see cref="DeserializeStatus.Ok"/>.
    /// </param>
    public static IEnumerator FromBytesAsync<T>(this byte[] bytes, Action<T?, DeserializeStatus> onDone) where T : class
    {
        var job = new DeserializeJob<T>(bytes);
        float start = Time.Now;
        new Thread(job.Run) { IsBackground = true, Name = $"Read {typeof(T).Name}" }.Start();

        while (job.Status == DeserializeStatus.Idle)
        {
            if (Time.Now > start + ReadTimeout) job.GiveUp();
            yield return null;
        }

        if (job.Error is { } error) GameLogger.LogError(error.Message, LogChannel.Persistent);
        onDone(job.Result, job.Status);
    }
}
