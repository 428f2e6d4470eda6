using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>An object that reacts when its physics body hits something.</summary>
public interface ICollisionReceiver
{
    void OnBodyCollision(Contact contact);
}
