namespace Kelthorn.Serialization;

/// <summary>Where a read in the background has got to.</summary>
public enum DeserializeStatus
{
    /// <summary>Still running.</summary>
    Idle = 0,
    Ok = 1,
    Error = 2,
    Timeout = 3,
}
