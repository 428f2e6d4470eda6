namespace Kelthorn.Level;

/// <summary>Bears the same number in both players' games.</summary>
public interface INetworkIdentified
{
    uint Id { get; set; }
}
