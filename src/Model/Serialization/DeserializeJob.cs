namespace Kelthorn.Serialization;

/// <summary>One read on a worker thread. Its status is all that the two threads share; the result is there before the status says so.</summary>
internal sealed class DeserializeJob<T>(byte[] bytes) where T : class
{
    private int status = (int)DeserializeStatus.Idle;
    private T? deserializedObject;

    public DeserializeStatus Status => (DeserializeStatus)Volatile.Read(ref status);

    public T? Result => Status == DeserializeStatus.Ok ? deserializedObject : null;

    /// <summary>Why there is none, if the bytes are to blame.</summary>
    public Exception? Error { get; private set; }

    /// <summary>What the worker still brings is dropped.</summary>
    public void GiveUp() => Replace(DeserializeStatus.Idle, DeserializeStatus.Timeout);

    public void Run()
    {
        try
        {
            deserializedObject = bytes.FromBytes<T>();
            Replace(DeserializeStatus.Idle, DeserializeStatus.Ok);
            PrepareWriting();
        }
        catch (Exception error)
        {
            Error = error;
            Volatile.Write(ref status, (int)DeserializeStatus.Error);
        }
    }

    private void Replace(DeserializeStatus former, DeserializeStatus next) => Interlocked.CompareExchange(ref status, (int)next, (int)former);

    /// <summary>
    /// The first write of a kind takes up to a tenth of a second, which the first save would have to spend on the main thread. That has the record by now, so
    /// this one writes a copy.
    /// </summary>
    private void PrepareWriting()
    {
        try { _ = bytes.FromBytes<T>().ToBytes(); }
        catch (Exception)
        {
            // The record is good to play with; the save will say what is wrong.
        }
    }
}
