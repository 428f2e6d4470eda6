namespace Kelthorn.Profile;

/// <summary>Result of an attempt to replace the cloud copy of the profile.</summary>
public enum CloudWriteResult
{
    Done,
    Failed,

    /// <summary>Another machine has changed the cloud copy in the meantime, so it wasn't replaced.</summary>
    Overtaken,
}
