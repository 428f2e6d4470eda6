using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Serialization;

/// <summary>
/// The one place where records become bytes and back: saves and messages. Three kinds that are sent often have a fixed layout; which others there are
/// says the list <see cref="Payloads"/> and, for what is stored, <see cref="SavedRecords"/>.
/// </summary>
public static class ByteUtilityExtensions
{
    private const float ReadTimeout = 10;

    public static byte[] ToBytes<T>(this T value) where T : notnull => value switch
    {
        Message message => NetworkPayloadSerializer.ToBytes(message),
        TimeredData data => NetworkPayloadSerializer.ToBytes(data),
        ArcherPullAimData data => NetworkPayloadSerializer.ToBytes(data),
        _ => RecordSerializer.Write(value),
    };

    /// <exception cref="BadRecordException">The bytes are no such record.</exception>
    public static T FromBytes<T>(this byte[] bytes) where T : notnull
    {
        if (typeof(T) == typeof(Message)) return (T)(object)NetworkPayloadSerializer.MessageFromBytes(bytes);
        if (typeof(T) == typeof(TimeredData)) return (T)(object)NetworkPayloadSerializer.TimeredDataFromBytes(bytes);
        if (typeof(T) == typeof(ArcherPullAimData)) return (T)(object)NetworkPayloadSerializer.ArcherPullAimDataFromBytes(bytes);
        return RecordSerializer.Read<T>(bytes);
    }

    /// <inheritdoc cref="RecordSerializer.PreparePayloads"/>
    public static void PreparePayloads() => RecordSerializer.PreparePayloads();

    /// <summary>Reads a stored record on a worker thread, so that the picture doesn't stand still. Run the routine on what outlives the read.</summary>
    /// <param name="bytes">What was stored.</param>
    /// <param name="onDone">Called once, on the main thread; the record is there only with <see cref="DeserializeStatus.Ok"/>.</param>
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
