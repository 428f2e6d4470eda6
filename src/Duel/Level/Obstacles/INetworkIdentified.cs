namespace Kelthorn.Level;

/// <summary>An object that has the same ID in both players' games.</summary>
public interface INetworkIdentified
{
    uint Id { get; set; }
}
