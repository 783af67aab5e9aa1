function OnInit()
	play(self, "Effect_space_suit")
end
