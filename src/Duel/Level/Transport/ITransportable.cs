using System.Numerics;

namespace Kelthorn.Level;

/// <summary>Comes back at a place of its route.</summary>
public interface ITransportable
{
    Vector3 RespawnPoint { get; set; }
}
