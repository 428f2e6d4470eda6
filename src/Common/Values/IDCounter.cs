namespace Morvek.Common;

/// <summary>Assigns consecutive IDs.</summary>
/// <param name="startId">The number before the first ID.</param>
public sealed class IDCounter(uint startId = 0)
{
    /// <summary>The most recently assigned ID, or the number before the first ID if none has been assigned yet.</summary>
    public uint CurId { get; private set; } = startId;

    public uint GetNewId() => ++CurId;
}
