namespace Magpie.EngineTests;

/// What the build has baked from the game's art, as the game reads it.
public sealed class BakedTests
{
    [Fact]
    public void Every_model_can_be_drawn()
    {
        Assert.NotEmpty(MeshFile.Names);
        Assert.All(MeshFile.Names, name =>
        {
            Mesh mesh = name;
            Assert.NotEmpty(mesh.Indices);
            Assert.All(mesh.Indices, i => Assert.InRange(i, 0, mesh.Vertices.Length - 1));
            // A corner without a direction or on no bone leaves a hole, or tears the model when it moves.
            Assert.DoesNotContain(mesh.Vertices, v => !(v.Normal.Length() is > .9f and < 1.1f) || v.Bone >= mesh.Bones.Length);
            Assert.InRange(mesh.Bounds.Size.Length(), .05f, 60);
        });
    }

    [Fact]
    public void Every_picture_lies_on_the_atlas_and_shows_something()
    {
        var atlas = AtlasFile.Own;
        byte[] pixels = atlas.Pixels();
        Assert.NotEmpty(atlas.Names);
        Assert.All(atlas.Names, name =>
        {
            Sprite sprite = name;
            int left = (int)MathF.Round(sprite.OnAtlas.X * atlas.Width), low = (int)MathF.Round(sprite.OnAtlas.Y * atlas.Height);
            int visible = 0;
            for (int y = low; y < low + sprite.Size.Y; y++)
                for (int x = left; x < left + sprite.Size.X; x++)
                    if (pixels[(y * atlas.Width + x) * 4 + 3] > 128) visible++;
            Assert.InRange(visible, sprite.Size.X * sprite.Size.Y * .03f, float.MaxValue);
            Assert.True(sprite.Border.X + sprite.Border.Z <= sprite.Size.X && sprite.Border.Y + sprite.Border.W <= sprite.Size.Y, "its borders overlap");
        });
    }

    [Theory]
    [InlineData("Display")]
    [InlineData("Text")]
    public void All_letters_of_our_texts_are_there(string name)
    {
        Font font = name;
        var (width, height, pixels) = LettersFile.Picture();
        Assert.Equal(width * height, pixels.Length);
        foreach (char c in "abcxyzABCXYZ0123456789 .,:;!?'\"%&()/+-–—·−×€↑àèéìòùÀÈÉÌÒÙ")
        {
            Assert.Contains(c, font.Characters);
            Assert.InRange(font[c].Advance, .1f, 1.5f);
        }
        Assert.Equal(font['0'].Advance, font['1'].Advance);      // a running counter must not jitter
        Assert.Equal(font['?'], font['☂']);                      // what players type may hold anything
        Assert.True(font.Kerning('T', 'o') < 0);
    }

    [Fact]
    public void No_effect_is_silent_or_clipped()
    {
        Assert.All(SoundFile.Names, name =>
        {
            SoundClip clip = name;
            Assert.InRange(clip.Length, .02f, 300);
            if (clip.Packets.Count > 0) return;
            int loudest = clip.Samples.Max(s => Math.Abs((int)s));
            Assert.InRange(loudest, 32767 / 16, 32766);
            // A cut wave clicks.
            Assert.InRange(Math.Abs((int)clip.Samples[0]), 0, 12000);
        });
    }
}
