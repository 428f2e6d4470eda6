namespace Kelthorn.Serialization;

/// <summary>
/// Reads a record on a worker thread. Poll <see cref="Status"/> from the main thread. The result is available once the status is
/// <see cref="DeserializeStatus.Ok"/>.
/// </summary>
internal sealed class DeserializeJob<T>(byte[] bytes) where T : class
{
    private int status = (int)DeserializeStatus.Idle;
    private T? deserializedObject;

    public DeserializeStatus Status => (DeserializeStatus)Volatile.Read(ref status);

    public T? Result => Status == DeserializeStatus.Ok ? deserializedObject : null;

    /// <summary>Exception that made the read fail, or null.</summary>
    public Exception? Error { get; private set; }

    /// <summary>
    /// Sets the status to <see cref="DeserializeStatus.Timeout"/>, unless the read has already ended. Any later result is ignored.
    /// </summary>
    public void GiveUp() => TryChangeStatus(DeserializeStatus.Idle, DeserializeStatus.Timeout);

    public void Run()
    {
        try
        {
            deserializedObject = bytes.FromBytes<T>();
            TryChangeStatus(DeserializeStatus.Idle, DeserializeStatus.Ok);
            PrepareWriting();
        }
        catch (Exception error)
        {
            Error = error;
            Volatile.Write(ref status, (int)DeserializeStatus.Error);
        }
    }

    private void TryChangeStatus(DeserializeStatus expected, DeserializeStatus newStatus) =>
        Interlocked.CompareExchange(ref status, (int)newStatus, (int)expected);

    /// <summary>
    /// Warms up the serialiser by writing a copy of the record and discarding the result. The first write of a type can take a tenth of a
    /// second, which would otherwise delay the first save on the main thread. A copy is needed because the main thread is already using the
    /// original.
    /// </summary>
    private void PrepareWriting()
    {
        try { _ = bytes.FromBytes<T>().ToBytes(); }
        catch (Exception)
        {
            // The record itself is fine. If it can't be written, the first save reports the error.
        }
    }
}
