namespace Kelthorn.Engine;

public interface ISubmittable
{
    /// <summary>The key that confirms was pressed while this was selected.</summary>
    void OnSubmit();
}
