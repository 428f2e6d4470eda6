namespace Morvek.Common;

/// <summary>Assigns consecutive IDs.</summary>
public sealed class IDCounter(uint startId = 0)
{
    /// <summary>The most recently assigned ID.</summary>
    public uint CurId { get; private set; } = startId;

    public uint GetNewId() => ++CurId;
}
