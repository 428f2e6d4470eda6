namespace Kelthorn.Profile;

/// <summary>Form data for a server request, consisting of text fields and files.</summary>
public sealed class WebForm
{
    private readonly Dictionary<string, string> fields = [];
    private readonly Dictionary<string, byte[]> files = [];

    public void AddField(string name, string value) => fields[name] = value;

    public void AddFile(string name, byte[] content) => files[name] = content;

    /// <summary>Creates the request body: URL-encoded, or multipart if the form contains a file.</summary>
    internal HttpContent ToContent()
    {
        if (files.Count == 0) return new FormUrlEncodedContent(fields);
        var parts = new MultipartFormDataContent();
        foreach (var (name, value) in fields) parts.Add(new StringContent(value), name);
        foreach (var (name, content) in files) parts.Add(new ByteArrayContent(content), name, name);
        return parts;
    }
}
