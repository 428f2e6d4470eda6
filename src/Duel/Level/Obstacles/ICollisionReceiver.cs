using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Hears what the parts of its body bump into.</summary>
public interface ICollisionReceiver
{
    void OnBodyCollision(Contact contact);
}
