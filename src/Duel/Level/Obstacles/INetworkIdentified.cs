namespace Kelthorn.Level;

/// <summary>An object that has the same ID on both clients.</summary>
public interface INetworkIdentified
{
    uint Id { get; set; }
}
