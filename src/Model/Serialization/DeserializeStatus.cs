namespace Kelthorn.Serialization;

/// <summary>Status of reading a saved record on a worker thread.</summary>
public enum DeserializeStatus
{
    /// <summary>The read is still running.</summary>
    Idle = 0,
    Ok = 1,
    Error = 2,
    Timeout = 3,
}
