namespace Kelthorn.Engine;

public interface ISubmittable
{
    /// <summary>Called when the player confirms this object with a key or a game pad.</summary>
    void OnSubmit();
}
