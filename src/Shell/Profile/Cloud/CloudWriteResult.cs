namespace Kelthorn.Profile;

/// <summary>Result of an attempt to replace the cloud copy of the profile.</summary>
public enum CloudWriteResult
{
    Done,
    Failed,

    /// <summary>Nothing was written, because another machine has changed the cloud copy since this one last read or wrote it.</summary>
    Overtaken,
}
