namespace Morvek.Common;

/// <summary>Hands out ids that only grow.</summary>
public sealed class IDCounter(uint startId = 0)
{
    /// <summary>The last id handed out.</summary>
    public uint CurId { get; private set; } = startId;

    public uint GetNewId() => ++CurId;
}
